#pragma once
// The rules of the card album: packs that bring cards, stars for spare cards, wild cards, and the prizes for full
// books. Everything is settled and saved when a call returns; CardShows tells the player about it afterwards.
//
// Other features know none of this: they grant the resources CardPackageFreeLevel1 to WildCard5 and CardPackageBang1 to
// CardPackageBang5 like any other.
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "events/album/model/CardStars.h"
#include "events/album/model/CardStates.h"
#include "framework/Singleton.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Sdk {
class StorageCardCollectionCardPackage;
}

namespace Game {

// What came out of a pack, in the order in which it is shown.
struct OpenedCardPackage {
    const Config::CardCollectionCardPackage* row = nullptr;
    int themeId = 0;
    std::vector<CardCollectionCardItemState> cards;
    std::vector<bool> isNew;  // the first copy
};

// A full book, or a theme with all books full, whose prize has been paid.
struct CompletedCards {
    std::optional<CardCollectionCardBookState> book;  // else it is the theme
    CardCollectionCardThemeState theme;
    ResList rewards;
};

class CardCollectionModel : public Singleton<CardCollectionModel> {
public:
    using Package = Config::CardCollectionCardPackage;
    using SavedPackage = std::shared_ptr<StorageCardCollectionCardPackage>;
    using Theme = CardCollectionCardThemeState;
    using Card = CardCollectionCardItemState;

    static std::optional<Theme> GetCardThemeState(int id);
    static std::optional<Card> GetCardItemState(int id);
    static std::optional<Theme> ThemeInUse();  // that of the album that runs
    static int GetUnViewedCardCount();         // in the theme in use, or in all of them

    // --- As resources

    static bool IsCardPackageResourceId(int id) { return id >= 911 && id <= 925; }
    // Returns the pack of the theme that a resource stands for, or null.
    static const Package* GetCardPackageConfig(const std::optional<Theme>& theme, int resourceId);
    // Returns what a pack turns into while no album can take it. Nothing if it has no such row.
    static ResList ExchangeCardPackageResource(int resourceId, int count);
    // The same if the album in use has no such pack, else nothing.
    static ResList ExchangeRefused(const ResData& reward);
    static void Receive(int resourceId, int count, const ItemChangeReasonArgs& reason);
    static int CountOf(int resourceId);  // packs that are still closed, or wild cards
    // Puts into the album in use what has waited for it: packs that came before it, which lie in the bag as plain
    // resources, and those of another album that nobody has opened.
    static void UnpackBag();

    // --- Packs

    static void AddCardPackage(int id, int count, const std::string& source);
    static std::vector<SavedPackage> GetUnOpenCardPackages(const std::optional<Theme>& theme);
    // Opens the newest pack with that id and puts its cards into the album. Returns nothing if there is none.
    static std::optional<OpenedCardPackage> OpenNewestPackage(int id);
    static OpenedCardPackage OpenCardPackage(const StorageCardCollectionCardPackage& saved);
    static int GetRandomCardLevel(const Config::CardCollectionCardPackageItem& slot);
    // Returns nothing if the theme has no card of that level.
    static std::optional<Card> GetRandomCardWithLevel(int level, const Theme& theme,
                                                      Config::CardPackageWeightType weightType, uint64_t packageTime,
                                                      bool hasSameChances);

    // --- Stars

    static int GetTotalStarCount();  // of the theme in use
    // Pays with what earlier payments have left over, and then with spare cards of all themes. It pays all or nothing.
    static bool TryCostStar(int cost);
    static StarPlan GetCardListByValue(int cost);  // over the theme in use
    // Gives the box for exactly these cards. Returns false, and changes nothing, if they do not cover its price or have
    // been used meanwhile.
    static bool Swap(const Config::CardCollectionExchangePack& box, const StarPlan& plan);

    // --- Wild cards

    static void AddWildCard(int id, int count, const std::string& source);
    static int GetWildCardCount(int id);
    // Returns the wild card that can stand in for a card, the first by id, or null.
    static const Config::CardCollectionWildCard* GetChangeableWildCard(const Card& card);
    // Spends that wild card for a card that is missing. Returns false if it is not possible any more.
    static bool UseWildCard(const Card& card);

    // --- Prizes

    // Marks the theme or its next full book as completed and returns its prize, which the caller grants. Returns
    // nothing if none is left.
    static std::optional<CompletedCards> CompleteNext(const Theme& theme);
    // Completes and pays the next one of any theme.
    static std::optional<CompletedCards> CollectNextReward();
};

}
