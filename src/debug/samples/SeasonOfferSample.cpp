// `option open Samples/SeasonOffers` shows the offers that a pop-up can carry, one for each season that runs and is not
// bought. `server event pass3` starts a season.
#include "events/passes/BattlePassModel.h"
#include "framework/Feature.h"
#include "platform/scene/Node.h"
#include "spare/views/BattlePassExtraView.h"
#include "ui/windows/Window.h"

namespace Game {

namespace {

class SeasonOffersSample : public Window<> {
public:
    void PrivateAwake() override {
        Show("Pass1", BattlePassSeason<1>::Instance());
        Show("Pass2", BattlePassSeason<2>::Instance());
        Show("Pass3", BattlePassSeason<3>::Instance());
        Show("Pass4", BattlePassSeason<4>::Instance());
        Show("Pass5", BattlePassSeason<5>::Instance());
    }

private:
    void Show(const char* name, BattlePassModel& season) {
        Node& place = Child("Root/Offers").Child(name);
        auto* offer = place.Attach<BattlePassExtraView>();
        offer->Offer(season);
        place.SetActive(offer->CanShow());
        if (!place.IsActiveSelf()) return;
        offer->Init();
        offer->OnViewCanNotShow({offer, [offer] { offer->GetNode().SetActive(false); }});
    }
};

}

void AddSeasonOfferSample(Feature& feature) {
    feature.Window<SeasonOffersSample>("Samples/SeasonOffers");
}

}
