/*
 * Builds one line of diagnostic text from the device, time, statistics, quest and shelter models
 * and puts it into a label. After a short delay, OnUpdate renews the line at each game update by
 * joining the parts that Program, Quest, Shelter and TimeScale return. The view just holds the
 * label, and a separate controller at the end ties it to its config id.
 */
#include "base/shelter/SheltersModel.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/UpdateModels.h"
#include "engine/device/Device.h"
#include "engine/object/Injected.h"
#include "engine/text/Format.h"
#include "engine/ui/Label.h"
#include "services/statistics/StatisticsModel.h"
#include "story/quests/QuestsModel.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewControllerBase.h"
#include "vitals/health/AliveHudController.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
namespace Views
{
// A line for players who report a problem: the version, the frame rate and the player's progress.
class VersionInfoView : public ViewBase
{
public:
    void SetDescriptionText(std::string_view text) const { _versionDescription->SetText(text); }
    void Describe(Fields& fields) override { fields("_versionDescription", _versionDescription); }

private:
    Ref<Label> _versionDescription;
};
REGISTER_TYPE(VersionInfoView)

class VersionInfoViewController : public ViewControllerBase<VersionInfoView>
{
protected:
    void Show() override
    {
        // The platform can't change while running, so its label is chosen once here rather than at
        // each update.
        Listen(_gameUpdateModel->OnUpdate, &VersionInfoViewController::OnUpdate);
        const Platform platform = Device::Current().platform;
        PlatformLable = platform == Platform::IPhone ? "iOS EA" : platform == Platform::Android ? "Android EA" : "EA";
        View()->SetDescriptionText(""); // that of the template is only a sample
    }

private:
    void OnUpdate()
    {
        // Unscaled time keeps the frame rate meaningful while the game's time is stopped or sped
        // up.
        const float seconds = Time::UnscaledDeltaTime();
        // Once below zero the delay stays there, and from then on the text is rebuilt at each
        // update.
        if (timeDelay >= 0)
        {
            timeDelay -= seconds;
            return;
        }
        // Moves 5% of the way to the latest frame time, so that single slow frames hardly show:
        // from 0.020 s, a frame of 0.040 s leads to 0.021 s, or from 50 to about 48 fps.
        deltaSample += (seconds - deltaSample) * 0.05f;
        View()->SetDescriptionText(Program() + Quest() + Shelter() + TimeScale());
    }

    std::string Program() const
    {
        const Models::GameTimeModel& time = *_gameTimeModel;
        // Both day counts start at 0 and are shown from 1, so the first day reads as 1. TD counts
        // from the start of the game's time, CD from the start of the current life.
        const std::uint64_t daysAlive = time.GetDaysBetween(_statisticsModel->StartAliveTimeTicks(), time.Ticks());
        return Text::Format(
            "{0}: v{1} {2:00}fps TD: {3}; CD: {4};", PlatformLable, Device::Current().appVersion,
            deltaSample > 0 ? 1 / deltaSample : 0, time.Days() + 1, daysAlive + 1);
    }
    std::string Quest() const
    {
        const std::string prefix = "SO_Quest_Main_";
        const auto& quest = _questsModel->ActiveQuest();
        std::string name = quest ? quest->Name() : std::string();
        // "SO_Quest_Main_Boat" becomes "Boat". A name without the prefix is shown whole, and
        // without an active quest the name is empty.
        if (const auto at = name.find(prefix); at != name.npos)
            name.erase(at, prefix.size());
        return " Q: " + name + " ST: " + std::to_string(_questsModel->ActiveStage()) + ";";
    }
    std::string Shelter() const
    {
        const auto& shelter = _sheltersModel->ShelterModel();
        // Level 0 stands for having no shelter.
        return " SL: " + std::to_string(shelter ? shelter->Level() : 0);
    }
    std::string TimeScale() const
    {
        const float scale = _gameTimeModel->Scale();
        // Exact comparison is intended for the two plain values. Anything else, such as 0.5 or 2,
        // reads as NotOK.
        return scale == 1 ? " TS: OK" : scale == 0 ? " TS: STOP" : " TS: NotOK";
    }

    float deltaSample = 0;  // smoothed frame time in seconds
    float timeDelay = 0.6f; // until the first text
    std::string PlatformLable;
    Injected<Models::GameUpdateModel> _gameUpdateModel;
    Injected<Models::GameTimeModel> _gameTimeModel;
    Injected<Models::StatisticsModel> _statisticsModel;
    Injected<Models::QuestsModel> _questsModel;
    Injected<Models::SheltersModel> _sheltersModel;
};
REGISTER_TYPE(VersionInfoViewController)

// Does nothing, but scenes may refer to it.
class StartupVersionInfo : public Component
{
};
REGISTER_TYPE(StartupVersionInfo)
} // namespace Views

namespace Controllers
{
class EnableVersionInfoViewController : public AliveHudController<Views::VersionInfoView, ViewConfigID::VersionInfo>
{
};
REGISTER_TYPE(EnableVersionInfoViewController)
} // namespace Controllers
} // namespace Game
