#pragma once
// The rows of the support chat. Each bubble is as large as its text needs.
#include <cstdint>
#include <string>

#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

struct ContactUsFaqConfig;

// A message of the player.
class ContactUsMyCellController : public Component {
public:
    void Show(const std::string& message, uint64_t createdAt);
};

// A message of support, perhaps with questions to choose from under it.
class ContactUsOtherCellController : public Component {
public:
    void Show(const std::string& message, uint64_t createdAt);
    void AddQuestions(int faqId);
};

// One question to choose.
class ContactUsFaqCellController : public Component {
public:
    void OnCreate() override;
    void Show(const ContactUsFaqConfig& row);

private:
    int id = 0;
    std::string locale;
};

}
