#pragma once
#include <string>

namespace Platform {

// A component to which a view can give one word: class="LoadVideoClip(Video/Intro)". It gets the word before OnCreate.
struct ViewArgumentReceiver {
    virtual void SetViewArgument(std::string word) = 0;

protected:
    ~ViewArgumentReceiver() = default;
};

}
