#include "home/contact/ContactUsCells.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "game/post/ContactUsConfigManager.h"
#include "game/post/ContactUsModel.h"
#include "home/contact/LinkImageText.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

void FitCell(Node& cell) {
    Node& column = cell.Child("Image");
    RebuildNow(column);
    cell.SetSize({cell.Size().x, column.Size().y});
}

// The view gives the bubble its greatest width.
void FitBubble(Node& cell, uint64_t createdAt) {
    constexpr float leastWidth = 230, slack = 2;
    Node& bubble = cell.Child("Image/Image");
    bubble.Child<Text>("Time").SetText(
        Sdk::Utils::GetTimeStampDateString(static_cast<double>(createdAt), "yyyy-MM-dd HH:mm:ss"));
    const Text& text = bubble.Child<Text>("Text");
    Vec2 room = text.GetNode().Size(), needed = text.PreferredSize(room.x);
    needed.x = std::clamp(needed.x + slack, leastWidth, room.x);
    bubble.SetSize(bubble.Size() - room + needed);
    FitCell(cell);
}

}

void ContactUsMyCellController::Show(const std::string& message, uint64_t createdAt) {
    Child<Text>("Image/Image/Text").SetText(message);
    FitBubble(GetNode(), createdAt);
}

void ContactUsOtherCellController::Show(const std::string& message, uint64_t createdAt) {
    Child("Image/Image/Text").Require<LinkImageText>()->SetText(LinkImageText::WrapAddresses(message));
    FitBubble(GetNode(), createdAt);
}

void ContactUsOtherCellController::AddQuestions(int faqId) {
    for (const ContactUsFaqConfig* row : ContactUsConfigManager::Instance().GetQuestions(faqId))
        if (Node* button = Views::Create("Home/ContactUsCell", &Child("Image")))
            button->Attach<ContactUsFaqCellController>()->Show(*row);
    FitCell(GetNode());
}

void ContactUsFaqCellController::OnCreate() {
    locale = LocalizationManager::Instance().GetCurrentLocale();
    Child<Button>("").clicked.Add({this, [this] {
                                       EventEnum::FAQ_SELECT_QUESTION.Post(id);
                                       ContactUsModel::Instance().SendQuestion(id, locale);
                                   }});
}

void ContactUsFaqCellController::Show(const ContactUsFaqConfig& row) {
    id = row.Id;
    GetNode().SetName(Format("Question{0}", id));
    Child<Text>("Text").SetText(ContactUsConfigManager::Instance().GetQuestion(id));
}

}
