/*
 * Feeds the developers' view of encounters and lets a key switch it. DebugInputController changes
 * the shared EncountersViewModel, whose OnShowChanged makes EncountersDebugController show or hide
 * its view. While enabled, that controller refreshes one data object from the EncountersModel,
 * both at intervals and when OnRefresh asks for it, and passes on messages as they come.
 */
#include "activities/encounters/EncountersModel.h"
#include "core/extensions/Extensions.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "debug/activities/EncountersDebugView.h"
#include "engine/input/Input.h"
#include "engine/text/Format.h"
#include "ui/views/ViewEnableController.h"

namespace Game::Controllers
{
using namespace Encounters;
using namespace Encounters::ViewControllerData;

namespace
{
// Cuts off the namespaces: "A::B::Rain" gives "Rain". Without a colon rfind returns npos, and npos
// + 1 wraps to 0, so the whole name stays.
std::string ClassName(const Object& object)
{
    const std::string whole = Types::NameOf(object);
    return whole.substr(whole.rfind(':') + 1);
}
} // namespace

// Tells developers how likely each encounter is, and the results of the dice.
class EncountersDebugController : public ViewEnableController<Views::IView>
{
public:
    void Enable() override
    {
        using Self = EncountersDebugController;
        // Collecting the rows builds many strings, so Tick leaves it to this updater to do so at
        // intervals instead of in each frame. It must exist before the first OnUpdate arrives.
        debugInfoUpdater = std::make_unique<Core::DelayedUpdater>(updateDebugDataTime, [this] { UpdateViewData(); });
        Listen(_viewModel->OnShowChanged, &Self::UpdateViewVisible);
        Listen(_viewModel->OnPresentEventMessage, &Self::PresentEventMessage);
        Listen(_viewModel->OnRefresh, &Self::UpdateViewData);
        Listen(_gameUpdateModel->OnUpdate, &Self::Tick);
        // The data must be there before the view can be shown, because the view gets it through
        // Data().
        InitViewControllerData();
        UpdateViewVisible();
    }
    void Disable() override { Hide(); }

protected:
    enum ViewConfigID ViewConfigID() const override { return ViewConfigID::EncountersDebugConfig; }
    bool IsCanShow() const override { return _viewModel->IsShow(); }
    std::shared_ptr<Views::IDataViewController> Data() const override { return data; }

private:
    static constexpr float updateDebugDataTime = 0.5f;

    void Tick() { debugInfoUpdater->Tick(); }
    void PresentEventMessage(std::string_view message, bool isPositive)
    {
        data->PresentEventMessage(std::string(message), isPositive);
    }
    void InitViewControllerData()
    {
        data = Share<EncountersViewControllerData>();
        UpdateViewData();
    }
    // Fills the existing object rather than making a new one, so whoever got it from Data() keeps
    // seeing the current values.
    void UpdateViewData()
    {
        data->SetData(
            GetEncounterViewData("location", _encountersModel->LocationEncounters()),
            GetEncounterViewData("time", _encountersModel->TimeEncounters()),
            GetEncounterViewData("special", _encountersModel->SpecialEncounters()),
            GetRollsViewData("location dice rolls", _encountersModel->locationEncounterDice.get()),
            GetRollsViewData("time dice rolls", _encountersModel->timeEncounterDice.get()));
    }
    template <class Encounter>
    static EncountersViewControllerData::Encounters GetEncounterViewData(
        const char* header, const std::vector<std::shared_ptr<Encounter>>& encounters)
    {
        EncountersViewControllerData::Encounters rows;
        for (const auto& encounter : encounters)
            rows.push_back(Row(header, int(rows.size()), *encounter));
        return rows;
    }
    // An active encounter is shown as active whatever CanOccure says; only for the others does
    // that decide between available and not.
    static EncounterViewData Row(const char* header, int position, const IEncounter& encounter)
    {
        return {
            Text::Format("{0} {1} {2}: chance {3}", header, position, ClassName(encounter), encounter.chanceWeight()),
            "cooldown: " + Extensions::GetFormatedSeconds(encounter.cooldown()),
            encounter.IsActive()    ? ViewState::active
            : encounter.CanOccure() ? ViewState::avaliable
                                    : ViewState::notAvaliable};
    }
    // The dice exist only while the controllers of encounters run.
    static DiceRollsViewData GetRollsViewData(const char* message, const ProgressiveSmartDice* dice)
    {
        // Without dice only the header is filled in, so the view still has a title for them. The
        // pointer is only borrowed from the model for this call.
        return dice ? DiceRollsViewData{message, dice->Chance(), dice->LastResult(), dice->ResultCombo()}
                    : DiceRollsViewData{.header = message};
    }

    std::shared_ptr<EncountersViewControllerData> data;
    std::unique_ptr<Core::DelayedUpdater> debugInfoUpdater;
    Injected<EncountersViewModel> _viewModel;
    Injected<EncountersModel> _encountersModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
};
REGISTER_TYPE(EncountersDebugController)

// F6 shows and hides the developers' view of encounters.
class DebugInputController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_gameUpdateModel->OnUpdate, &DebugInputController::ReadKeys); }
    void SwitchEncountersView() { _viewModel->Switch(); }
    void ResetEncounters() { _encountersModel->Reset(); }

private:
    void ReadKeys()
    {
        if (Input::Current().IsPressed(Key::F6))
            SwitchEncountersView();
    }

    Injected<EncountersViewModel> _viewModel;
    Injected<EncountersModel> _encountersModel;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
};
REGISTER_TYPE(DebugInputController)
} // namespace Game::Controllers
