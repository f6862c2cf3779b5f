#pragma once
#include "events/ranked/RankedModel.h"

namespace Game {

// The Cat Swims: merges and orders bring sardines, for which a cat swims upstream from pad to pad.
class CatSwimmingModel : public RankedModel, public OneActivity<CatSwimmingModel> {
public:
    CatSwimmingModel();
};

}
