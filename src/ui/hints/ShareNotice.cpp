// Stands in for the share sheet of a phone: it shows what would be shared, and hands out the place of the file.
#include <algorithm>

#include "framework/Feature.h"
#include "platform/data/Files.h"
#include "platform/device/DeviceSystem.h"
#include "platform/device/services/ShareSheet.h"
#include "platform/draw/PictureFile.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/Window.h"

namespace Game {

namespace {

class ShareNoticeController : public Window<ShareSheet::Request> {
    void PrivateAwake() override {
        BindClick("Root/Copy", [this] {
            DeviceSystem::SetClipboard(args.file);
            AnimCloseWindow();
        });
    }
    void OnOpen() override {
        if (!args.title.empty()) Child<Text>("Root/Title").SetText(args.title);
        Child<Text>("Root/Message/Text").SetText(args.text);
        auto file = Files::Read(args.file);
        if (TexturePtr picture = file ? ReadPicture(args.file, *file) : nullptr) ShowPicture(picture);
    }
    void ShowPicture(const TexturePtr& picture) {
        Node &card = Child("Root/Card"), &frame = card.Child("Frame");
        const Vec2 border = frame.Size() - frame.Child("Picture").Size(), room = card.Size() - border;
        const Vec2 size{static_cast<float>(picture->Width()), static_cast<float>(picture->Height())};
        frame.SetSize(border + size * std::min(room.x / size.x, room.y / size.y));
        frame.Child<Image>("Picture").SetSprite(WholeSprite(picture));
    }
};

}

void AddShareNotice(Feature& feature) {
    constexpr auto path = "Common/ShareNotice";
    feature.Window<ShareNoticeController>(path, [] { return ShareSheet::Request{.text = Localized("Game_Name")}; });
    feature.OnInit([] {
        UIManager::Instance()._WindowMetaPublic(path, UIWindowLayer::Tips, /*addUIMask=*/false);
        ShareSheet::Get().onShown.Add(
            [](const ShareSheet::Request& request) { UIManager::Open<ShareNoticeController>(request); });
    });
}

}
