#pragma once
#include <string>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"

namespace Game {

struct LocaleMaterial {
    Field<std::string> outline{"outline"};  // RRGGBB or RRGGBBAA
};

// Added to the usual distances, in hundredths of the letters' size.
struct LabelSettingParam {
    Field<float> CharacterSpacing{"CharacterSpacing"}, WordSpacing{"WordSpacing"}, LineSpacing{"LineSpacing"},
        ParagraphSpacing{"ParagraphSpacing"};
};

// Holds Settings/LocaleFonts, which says how labels with a material suffix look in each locale. It is read on first
// use; LocalizationManager does the lookups. Every font falls back for the scripts that it lacks, so a locale needs a
// font of its own only to look different.
class LocaleFonts : public Singleton<LocaleFonts> {
public:
    struct Settings {
        Field<OrderedMap<std::string, std::string>> fonts{"fonts"};  // font names by "LocaleFont_De SDF"
        // These two go by "LocaleFont_De SDF sky". A material under its bare suffix serves all locales.
        Field<OrderedMap<std::string, LocaleMaterial>> materials{"materials"};
        Field<OrderedMap<std::string, LabelSettingParam>> labelSettings{"labelSettings"};
    };

    LocaleFonts();
    Settings settings;
};

}
