#pragma once
// Beside a RichText: shows <a href=ADDRESS>label</a> as a green label that can be tapped, and <quad name=N size=S
// width=W /> as a picture of the letters' height. A tap opens http and https addresses in the browser.
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/draw/Texture.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"

namespace Game {

class LinkImageText : public Component, public ClickReceiver {
public:
    // Wraps each web address that is not part of a link yet in one.
    static std::string WrapAddresses(std::string_view text);

    void SetText(std::string_view markup);
    std::string LinkAt(Vec2 local) const;  // returns the address of the label at that point, or an empty text

    CallbackList<const std::string&> onHrefClick;
    static inline SpritePtr (*funLoadSprite)(std::string_view name) = nullptr;  // without it pictures are left out

    void OnCreate() override;
    void OnClick(PointerEvent& event) override;

private:
    std::vector<std::string> addresses;
    std::vector<SpritePtr> pictures;
    std::string hitText;  // the shown text, with each label in a colour that stands for the number of its link
};

}
