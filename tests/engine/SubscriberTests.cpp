/*
 * Checks how a Subscriber keeps track of the events it listens to, so that either side may go
 * first. Watcher counts what it hears, and Stopper makes it stop in the middle of a raise.
 */
#include "engine/object/Event.h"

#include <gmock/gmock.h>

namespace
{
struct Model : Object
{
    Event<> OnChange;
};
class Watcher : public Object, public Subscriber
{
public:
    int heard = 0;
    void Begin(Model& model) { Listen(model.OnChange, &Watcher::Hear); }
    void Hear() { ++heard; }
};
class Stopper : public Object
{
public:
    Watcher* watcher = nullptr;
    void Stop() { watcher->StopListening(); }
};
} // namespace

TEST(Subscribers, HearUntilTheyStop)
{
    Model model;
    Watcher watcher;
    watcher.Begin(model);
    model.OnChange();
    watcher.StopListening();
    model.OnChange();
    EXPECT_EQ(watcher.heard, 1);
    EXPECT_TRUE(model.OnChange.IsEmpty());
    watcher.Begin(model);
    model.OnChange();
    EXPECT_EQ(watcher.heard, 2) << "it listens again, once";
}

TEST(Subscribers, HearTheRaiseDuringWhichTheyStop)
{
    Model model;
    Watcher watcher;
    Stopper stopper;
    stopper.watcher = &watcher;
    // The stopper is added first and so is called before the watcher. The watcher still hears this
    // raise, but not the next.
    model.OnChange.Add(&stopper, &Stopper::Stop);
    watcher.Begin(model);
    model.OnChange();
    EXPECT_EQ(watcher.heard, 1);
    model.OnChange();
    EXPECT_EQ(watcher.heard, 1);
}

TEST(Subscribers, MayAlsoBeRemovedByHandAndOutliveTheEvent)
{
    Watcher watcher;
    {
        Model model;
        watcher.Begin(model);
        model.OnChange.Remove(&watcher, &Watcher::Hear);
        model.OnChange();
        EXPECT_EQ(watcher.heard, 0);
        watcher.Begin(model);
    }
    // The event was destroyed while the watcher still listened, so stopping must not reach for it.
    watcher.StopListening();
    Model model;
    {
        Watcher dying;
        // The watcher dies without stopping by itself, and its end must take it off the event.
        dying.Begin(model);
    }
    model.OnChange();
    EXPECT_TRUE(model.OnChange.IsEmpty());
}
