#pragma once
#include <string>

namespace Sdk {

// Is told when the player accepts the privacy terms in a dialog of the device rather than in the game's own.
class IPrivacyResponsor {
public:
    virtual void OnPrivacyAccepted(const std::string& message) = 0;

protected:
    ~IPrivacyResponsor() = default;
};

}
