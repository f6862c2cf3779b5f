// The payment sheet of the desktop's app store. On a phone the system shows its own.
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "framework/Feature.h"
#include "game/rewards/RewardRow.h"
#include "platform/assets/Assets.h"
#include "platform/core/Number.h"
#include "platform/device/DesktopBilling.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/ProductKind.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/Window.h"

namespace Game {

namespace {

struct PaymentSheetArgs {
    std::string productId, price;
};

// Asks whether to pay. Every way out but the pay button cancels, so the store always gets an answer.
class PaymentSheet : public Window<PaymentSheetArgs> {
    using Outcome = DesktopBilling::Outcome;

    void PrivateAwake() override {
        BindClick("Root/Pay", [this] { Answer(Outcome::Accept); });
        BindClick("Root/Cancel", [this] { Answer(Outcome::Cancel); });
    }

    void OnOpen() override {
        isAnswered = false;
        Child<Text>("Root/Product/Price").SetText(args.price);
        const auto* row = Config::GlobalConfigManager::GetTableShopByPruchaseId(args.productId);
        if (!row) return;
        Child<Text>("Root/Product/Name").SetText(Localized(row->name));
        Child<Text>("Root/Product/Amount").SetText(row->amount > 0 ? Format("{0:N0}", row->amount) : "");
        Child<Image>("Root/Product/Icon").SetSprite(Assets::FindSprite(row->image));
        const ProductKind* kind = ProductKind::Of(*row);
        ResList goods = kind && kind->goods ? kind->goods(*row) : ResList();
        Child("Root/Product/Goods").SetActive(!goods.empty());
        Child<RewardRow>("Root/Product/Goods").Show(goods, {.isForSale = true});
    }

    bool OnBack() override {
        Answer(Outcome::Cancel);
        return true;
    }

    void OnCloseWindow(bool) override {
        if (!std::exchange(isAnswered, true)) DesktopBilling::Instance().AnswerSheet(Outcome::Cancel);
    }

    void Answer(Outcome outcome) {
        if (std::exchange(isAnswered, true)) return;
        DesktopBilling::Instance().AnswerSheet(outcome);
        AnimCloseWindow();
    }

    bool isAnswered = false;
};

std::optional<double> ListedPrice(const std::string& productId) {
    const auto* row = Config::GlobalConfigManager::GetTableShopByPruchaseId(productId);
    if (!row || !(row->price > 0)) return std::nullopt;
    return ParseNumber<double>(NumberText(float(row->price)));  // 4.99, not 4.98999977
}

void OpenPaymentSheet(const StoreProduct& product) {
    if (!UIManager::Open<PaymentSheet>({product.id, product.localizedPriceString}))
        DesktopBilling::Instance().AnswerSheet(DesktopBilling::Outcome::Cancel);
}

}

void AddPaymentSheet(Feature& feature) {
    feature.Window<PaymentSheet>(UINameConst::UIPaymentSheet, {.productId = "gems_900", .price = "$9.99"});
    DesktopBilling::Instance().SetPriceList(ListedPrice);
    DesktopBilling::Instance().SetSheet(OpenPaymentSheet);
}

}
