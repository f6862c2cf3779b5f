#include "framework/Manager.h"

#include <gtest/gtest.h>

namespace {

using Platform::App;

struct Counter : Framework::Manager<Counter> {
    void InitImmediately() override { initSawItself = &Instance() == this; }
    void OnFrame() override { frames++; }
    bool initSawItself = false;
    int frames = 0;
};

TEST(Manager, IsMadeOnceARunAndHasSteps) {
    for (int run = 0; run < 2; run++) {
        App::Begin();
        Counter& counter = Counter::Instance();
        EXPECT_TRUE(counter.initSawItself);
        EXPECT_TRUE(counter.GetNode().Name().ends_with("Counter (Singleton)"));
        App::Frame(0.02);
        EXPECT_EQ(Counter::Instance().frames, 1);

        App::Quit();
        Counter::Instance();  // by a farewell that comes too late
        App::Begin();
        App::Frame(0.02);
        EXPECT_EQ(Counter::Instance().frames, 0);
        App::Quit();
    }
}

}
