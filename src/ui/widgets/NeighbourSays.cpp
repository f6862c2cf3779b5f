#include "ui/widgets/NeighbourSays.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/StoryTables.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {
namespace {

// While the game loads, there are no names yet.
std::string NameOf(std::string_view picture) {
    picture = picture.substr(0, picture.find('-'));
    for (int id = 1; const Config::TableRoles* role = Config::GlobalConfigManager::GetTableRole(id); ++id)
        if (role->rolePicName == picture) return Localized(role->roleName);
    return Localized("UI_POPUP_MESSAGE_Title");
}

}

void NeighbourSays::Dress(const std::string& title, std::string_view speaker) {
    constexpr float laneHeight = 282, sceneHeight = 300;
    const Node& box = Child("BgPopupBoand");
    const std::string face = "role_" + std::string(speaker);
    auto& name = box.Child<Text>("TextTitle");
    if (!lane)
        lane = EventScene{.picture = box.Child<Image>("Scene").GetSprite(),
                          .ground = box.Child<Image>("").GetColor(),
                          .accent = {box.Child<Image>("Ribbon").GetColor(), name.Style().outline}};
    lane->host = Assets::FindSprite("StoryAtlas", face);
    auto* window = GetNode().GetInParents<UIWindow>();
    const std::optional<EventScene> event = window ? EventScene::Below(*window) : std::nullopt;
    Show(event ? *event : *lane, event ? sceneHeight : laneHeight);
    Child("Foot").SetActive(event.has_value());  // sets the buttons off against any ground
    name.SetText(!title.empty() ? title : event ? event->title : NameOf(face));
}

void NeighbourSays::Show(const EventScene& scene, float height) {
    const Node& box = Child("BgPopupBoand");
    auto& picture = box.Child<Image>("Scene");
    picture.SetSprite(scene.picture);
    picture.GetNode().SetSize({picture.GetNode().Size().x, height});
    box.Child<Image>("").SetColor(scene.ground);
    ColorRibbon(box.Child("Ribbon"), box.Child<Text>("TextTitle"), scene.accent);
    Child<Image>("Speaker/Head").SetSprite(scene.host ? scene.host : lane->host);
}

}
