/*
 * Prints the state of the encounters for developers as two texts: the groups of encounters with
 * their dice rolls, and a log of recent events. The controller reads the shared data object,
 * builds finished strings and hands them to the view, which just puts them into its labels. An
 * update of the data ages the log and rebuilds both texts, while a new event message rebuilds the
 * log alone. The messages are kept in the controller, since the data object passes them on without
 * storing them.
 */
#include "debug/activities/EncountersDebugView.h"

#include "engine/text/Format.h"
#include "engine/ui/Label.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"

namespace Game::Views
{
using namespace Encounters::ViewControllerData;

class EncountersDebugView : public ViewBase
{
public:
    void SetStatus(std::string_view text) const { status->SetText(text); }
    void SetEvents(std::string_view text) const { events->SetText(text); }
    void Describe(Fields& fields) override
    {
        fields("status", status);
        fields("events", events);
    }

private:
    Ref<Label> status;
    Ref<Label> events;
};
REGISTER_TYPE(EncountersDebugView)

// Turns the data into coloured text, and keeps the latest events for a while.
class EncountersDebugViewController : public ViewControllerBase<EncountersDebugView, EncountersViewControllerData>
{
protected:
    void Show() override
    {
        using Self = EncountersDebugViewController;
        // AgeEvents is registered ahead of Redraw so that, with listeners called in that order, a
        // removed event vanishes in the same update and not one update later.
        Listen(Data()->OnViewDataUpdated, &Self::AgeEvents);
        Listen(Data()->OnViewDataUpdated, &Self::Redraw);
        Listen(Data()->OnLocationEncounterCheck, &Self::AddEvent);
        // Data that was set before this point raised its event too early for these listeners, so
        // the first drawing is done by hand.
        Redraw();
    }

private:
    static constexpr int k_eventsUpdateCount = 3;

    static std::string Colored(const char* color, const std::string& text)
    {
        return std::string("<color=") + color + ">" + text + "</color>";
    }
    static std::string Dice(const DiceRollsViewData& dice)
    {
        // The first test asks whether there is a result at all, and only then is it read: an empty
        // optional gives "None", while one that holds false gives "false".
        const char* const last = !dice.lastResult ? "None" : *dice.lastResult ? "true" : "false";
        return Text::Format(
            "{0}\nChance: {1}\nLast check: {2}\nDice Rolls Combo: {3}\n", dice.header, dice.chance, last, dice.combo);
    }
    static std::string Rows(const EncountersViewControllerData::Encounters& encounters)
    {
        std::string rows;
        for (const EncounterViewData& encounter : encounters)
        {
            // A state other than the three named ones ends up pink.
            const char* const color = encounter.state == ViewState::avaliable      ? "green"
                                      : encounter.state == ViewState::active       ? "yellow"
                                      : encounter.state == ViewState::notAvaliable ? "red"
                                                                                   : "pink";
            rows += Colored(color, encounter.header + " " + encounter.timeLeft) + "\n";
        }
        return rows;
    }

    void Redraw()
    {
        const EncountersViewControllerData& data = *Data();
        View()->SetStatus(
            "Location encounters\n" + Dice(data.LocationRollsViewData) + Rows(data.EncountersViewData) +
            "\nTime encounters\n" + Dice(data.TimeRollsViewData) + Rows(data.TimeEncountersViewData) +
            "\nSpecial encounters\n" + Rows(data.SpecialEncountersViewData));
        RedrawEvents();
    }
    void RedrawEvents()
    {
        std::string text = "Events:\n";
        for (const std::string& message : eventMessages)
            text += message + "\n";
        View()->SetEvents(text);
    }
    void AddEvent(const std::string& message, bool isPositive)
    {
        // New events go to the back because AgeEvents takes the oldest from the front. The counter
        // isn't restarted here.
        eventMessages.push_back(Colored(isPositive ? "green" : "red", message));
        RedrawEvents();
    }
    // Removes an event at every fourth update.
    void AgeEvents()
    {
        // An empty list leaves the counter alone. It was set back to 3 at the last removal, so the
        // next event after a quiet time gets the full period.
        if (eventMessages.empty())
            return;
        // The counter belongs to the whole list, not to one event. With two events and the counter
        // at 3, updates one to three bring it to 0, the fourth removes the older event and the
        // eighth removes the other.
        if (eventsCounter > 0)
        {
            --eventsCounter;
            return;
        }
        eventMessages.erase(eventMessages.begin());
        eventsCounter = k_eventsUpdateCount;
    }

    std::vector<std::string> eventMessages; // the oldest first
    int eventsCounter = k_eventsUpdateCount;
};
REGISTER_TYPE(EncountersDebugViewController)
} // namespace Game::Views
