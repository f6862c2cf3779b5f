#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "game/economy/ResData.h"
#include "platform/core/Math.h"
#include "platform/core/Object.h"

namespace Platform {
class Image;
class Node;
class Text;
}

namespace Game {

// Shows one amount in a view: its icon, name and number. The view may lack any of the three.
class UIItemData {
public:
    enum class ValueTextFormat : int { OnlyNumber, PlusNumber, MultiNumber };  // "1,250", "+ 1,250", "x 1,250"
    struct Options {
        ValueTextFormat valueTextFormat = ValueTextFormat::OnlyNumber;
        bool setPic = true;
        bool redIfLack = false;  // colours an amount that the player cannot afford
    };

    // The keys are paths below the view; an empty one stands for a part that it does not have.
    UIItemData(const Node& view, std::string_view imgKey, std::string_view nameTxtKey, std::string_view valueTxtKey);
    static std::optional<ResData> Parse(std::string_view cfg);  // logs and returns none unless it reads "id,count"

    void SetData(const ResData& itemData, const Options& options);
    void DirectlySetText(const std::string& text);
    Node* GetImage() const;
    Text* GetValueText() const { return txtValue.Get(); }
    void Dispose();

    std::optional<ResData> ItemData;  // what was shown last

private:
    Ref<Image> imgIcon;
    Ref<Text> txtName, txtValue;
    Color defaultTextColor;
};

}
