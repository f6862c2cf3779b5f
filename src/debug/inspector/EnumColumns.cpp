#include "debug/inspector/EnumColumns.h"

#include <algorithm>
#include <map>
#include <memory>

#include "config/global/GuideTables.h"
#include "config/global/ShopTables.h"
#include "config/merge/MergeTables.h"
#include "config/order/OrderConfigManager.h"
#include "decoration/room/model/RoomItem.h"
#include "decoration/world/model/DecoArea.h"
#include "decoration/world/model/DecoItem.h"
#include "decoration/world/model/DecoNode.h"
#include "decoration/world/model/DecoStage.h"
#include "events/errands/harvest_list/CoinCollectModel.h"
#include "events/errands/prescription/StageRewardModel.h"
#include "events/melon/MelonSheets.h"
#include "events/melon/cellar/CellarSheets.h"
#include "events/offers/progress/GiftBagProgressModel.h"
#include "events/passes/BattlePassModel.h"
#include "framework/Singleton.h"
#include "game/merge/model/MergeTypes.h"
#include "game/orders/model/OrderTypes.h"
#include "sdk/storage/records/Decoration.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Order.h"
#include "sdk/storage/records/Rooms.h"
#include "store/model/ProductKind.h"
#include "tutorial/GuideTypes.h"

namespace Game {

namespace {

class EnumColumns : public Singleton<EnumColumns> {
public:
    EnumColumns() {
        Name<MergeItemType>(&Config::TableMergeItem::type);
        Name<MergeItemStatus>(&Config::TableBoardGrid::state);
        Name<MergeItemStatus>(&StorageMergeItem::state);
        Name<MergeItemStatus>(&StorageMergeItem::unlockState);
        Name<eProductType>(&Config::TableShop::productType);
        Name<GuideTriggerPosition>(&Config::TableGuide::triggerPosition);
        Name<OrderType>(&Config::OrderRandom::OrderType);
        Name<OrderType>(&StorageOrderItem::type);
        Name<SlotType>(&StorageOrderItem::slot);
        Name<MergeItemStatus>(&MelonBoardGrid::State);
        Name<MergeItemStatus>(&CellarGrid::State);
        Name<MergeItemStatus>(&CellarGrid::UnlockState);
        Name<StageRewardModel::TaskEnum>(&Config::StageRewardTask1::Type);
        Name<GiftBagProgressModel::DailyTaskTargetType>(&Config::GiftBagProgressTaskConfig::TargetType);
        Name<CoinCollectModel::Target>(&Config::CoinCollectTaskConfig::TargetType);
        Name<BuyType>(&StorageBattlePass::buyType);
        Name<RoomItem::Status>(&StorageNode::status);
        Name<DecoItem::Status>(&DecoSave::StorageItem::status);
        Name<DecoNode::Status>(&DecoSave::StorageNode::status);
        Name<DecoStage::Status>(&DecoSave::StorageStage::state);
        Name<DecoArea::Status>(&DecoSave::StorageArea::state);
    }

    std::map<const Platform::FieldInfo*, Platform::FieldType> types;

private:
    template <class Enum, class Record, class Column>
    void Name(Column Record::*column) {
        const auto record = std::make_unique<Record>();
        const void* place = &(record.get()->*column);
        for (const Platform::FieldInfo& field : Platform::FieldsOf<Record>()) {
            if (field.In(record.get()) != place) continue;
            Platform::FieldType type = *field.type;
            type.names = &Platform::NamesOf<Enum>;
            types.emplace(&field, type);
        }
    }
};

}

const Platform::FieldType& TypeWithNames(const Platform::FieldInfo& field) {
    const auto& types = EnumColumns::Instance().types;
    auto named = types.find(&field);
    return named == types.end() ? *field.type : named->second;
}

}
