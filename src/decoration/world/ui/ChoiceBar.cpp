#include "decoration/world/ui/ChoiceBar.h"

#include <string>

#include "game/economy/UserData.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game::ChoiceBar {

void ShowRewards(Node& group, const ResList& rewards) {
    group.SetActive(!rewards.empty());
    size_t index = 0;
    for (std::string suffix : {"", "1"}) {
        auto& icon = group.Child<Image>("DecorationIcon" + suffix);
        auto& text = group.Child<Text>("RewardText" + suffix);
        bool isUsed = index < rewards.size();
        icon.GetNode().SetActive(isUsed);
        text.GetNode().SetActive(isUsed);
        if (!isUsed) continue;
        icon.SetSprite(UserData::GetResourceIcon(rewards[index].id));
        text.SetText("+" + ResData::GetValueTextFormat(rewards[index++]));
    }
}

void ShowPrice(Node& button, const ResData& price) {
    int held = UserData::Instance().GetRes(price.id);
    bool canPay = held >= price.count;
    button.Child<Image>("BG").SetSprite(Assets::FindSprite(canPay ? "CommonBtnGreen" : "CommonBtnGrey"));
    button.Child("Text").SetActive(canPay);
    for (const char* part : {"Icon", "StarText"}) button.Child(part).SetActive(price.count > 0);
    button.Child<Image>("Icon/SureIcon").SetSprite(UserData::GetResourceIcon(price.id));
    button.Child<Text>("StarText")
        .SetText(canPay ? Utils::FormatNumber(price.count) : Format("{0:N0}/{1:N0}", held, price.count));
}

void ShowCost(Node& row, const ResData& cost) {
    row.Child<Image>("Currency").SetSprite(UserData::GetResourceIcon(cost.id));
    row.Child<Text>("Text").SetText(ResData::GetValueTextFormat(cost));
}

void ShowPaid(Node& button) {
    button.Child<Image>("BG").SetSprite(Assets::FindSprite("CommonBtnGreen"));
    button.Child("Icon").SetActive(true);  // A free look has shown none.
    button.Child<Image>("Icon/SureIcon").SetSprite(Assets::FindSprite("check"));
    for (const char* part : {"Text", "StarText"}) button.Child(part).SetActive(false);
}

}
