#pragma once
#include "framework/SceneHooks.h"

namespace Game {

// Remembers the player's consent, both on the device and in the save. Either one is enough to skip the question.
class PrivacyModel : public Framework::PrivacyGate {
public:
    bool ShouldShowPrivacy() const override;
    void TryToShowPrivacy() override;
    void SetPrivacyAgreed(bool agreed) override;
};

}
