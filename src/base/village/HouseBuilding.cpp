/*
 * Takes a house from level to level: the start, the wait, and the completion or the break. A
 * change goes into the saved record first, then to the child objects, and last to the events, so
 * listeners find the new state in place. The wait isn't counted down but worked out from the saved
 * start time and the clock, which is why it also passes while the game is closed.
 */
#include "base/village/HouseBuilding.h"

#include "base/building/BuildingHealthModel.h"
#include "base/placement/MakeRoom.h"
#include "base/village/HouseViewAnimation.h"
#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "engine/tween/Tween.h"
#include "ui/audio/AudioSystem.h"
#include "world/objects/WorldObjectModel.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
REGISTER_TYPE(HouseBuilding)
REGISTER_TYPE_AS("HouseBuilding.Data", HouseBuilding::Data)

namespace
{
constexpr std::int64_t ticksPerSecond = 10'000'000;

std::int64_t Now()
{
    return Core::Model<Models::GameTimeModel>()->RealTimeNowTick();
}
} // namespace

void HouseBuilding::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("startBuildingTimeTicks", startBuildingTimeTicks);
    fields("level", level);
    fields("isBuildingProcess", isBuildingProcess);
    fields("isTimerUpgrade", isTimerUpgrade);
}

// Drops the fraction before multiplying: 90.7 seconds give 900'000'000 ticks. An infinite or NaN
// time can't be converted to an integer and counts as 0.
std::int64_t HouseBuilding::BuildingTimeTicks() const
{
    return std::isfinite(_buildingTimeSec) ? static_cast<std::int64_t>(_buildingTimeSec) * ticksPerSecond : 0;
}

std::int64_t HouseBuilding::BuildingTimeRemaining() const
{
    return BuildingTimeTicks() + StartBuildingTimeTicks() - Now();
}

Ref<HouseViewAnimation> HouseBuilding::GetLevelView() const
{
    // A negative level would become a huge number here and also fail the range check.
    const auto level = static_cast<std::size_t>(Level());
    return level < _levelViews.size() ? _levelViews[level] : nullptr;
}

void HouseBuilding::Awake()
{
    OnCome(this);
}

void HouseBuilding::OnDestroy()
{
    OnGo(this);
}

// This and UUIDInitialize make the same test with opposite results, so a house inside a world
// object waits for that call and any other starts here.
void HouseBuilding::OnEnable()
{
    if (!GetGameObject().GetComponentInParent<WorldObjectModel>())
        Initialize();
}

void HouseBuilding::UUIDInitialize()
{
    if (GetGameObject().GetComponentInParent<WorldObjectModel>())
        Initialize();
}

void HouseBuilding::Initialize()
{
    // OnEnable can come more than once; the record must not be loaded over the running state.
    if (std::exchange(_isInitialized, true))
        return;
    Core::Storage::LoadRecord(_data);
    LimitWait();
    if (IsBuildingProcess())
        ShowScaffold();
    // A house that is loaded already stands, so it appears without an animation.
    UpdateLevelView(false);
    OnStateChanged();
}

void HouseBuilding::Update()
{
    if (!IsBuildingProcess() || !IsTimerUpgrade())
        return;
    LimitWait();
    if (BuildingTimeRemaining() < 0)
        CompleteBuildingProcess();
}

void HouseBuilding::LimitWait()
{
    // With a start at second 500 and the clock set back to 200, a house of 60 seconds would wait
    // 360; moving the start to now makes it 60 again.
    if (StartBuildingTimeTicks() > Now())
        _data->WriteData([this] { _data->startBuildingTimeTicks = Now(); });
}

void HouseBuilding::StartBuildingProcess(bool isTimerUpgrade)
{
    if (IsBuildingProcess())
        return;
    _data->WriteData(
        [&]
        {
            _data->isBuildingProcess = true;
            _data->isTimerUpgrade = isTimerUpgrade;
            _data->startBuildingTimeTicks = Now();
        });
    ShowScaffold();
    OnStateChanged();
    OnStartBuildingProcess(this);
}

void HouseBuilding::CompleteBuildingProcess()
{
    if (!IsBuildingProcess())
        return;
    _data->WriteData(
        [&]
        {
            // Must come before UpdateLevelView, which picks the child object by the level.
            ++_data->level;
            _data->isBuildingProcess = false;
        });
    UpdateLevelView(true);
    HideScaffold();
    if (_buildingHealthModel)
        _buildingHealthModel->SetHealth(_buildingHealthModel->HealthMax());
    OnStateChanged();
    OnCompleteBuildingProcess(this);
    AudioSystem::Instance()->PlayOnce(AudioID::CraftEnd);
}

void HouseBuilding::BreakBuildingProcess()
{
    if (!IsBuildingProcess())
        return;
    _data->WriteData([&] { _data->isBuildingProcess = false; });
    UpdateLevelView(true);
    HideScaffold();
    OnStateChanged();
}

void HouseBuilding::UpdateLevelView(bool animate)
{
    for (std::size_t i = 0; i < _levelViews.size(); ++i)
    {
        HouseViewAnimation& view = *_levelViews[i];
        // A level beyond the list leaves all views switched off.
        const bool isPresent = static_cast<int>(i) == Level();
        view.GetGameObject().SetActive(isPresent);
        if (isPresent && animate)
            view.PlayerShowAnimantion();
        else if (isPresent)
            view.SetShowedPosition();
    }
    ClearPlot();
}

void HouseBuilding::ClearPlot()
{
    // Before the first level is built, the scaffold decides which room is needed; after that, the
    // view of the present level does, if there is one.
    if (const Ref<HouseViewAnimation> view = Level() > 0 ? GetLevelView() : _buildingAniamtion)
        MakeRoomFor(view->GetGameObject(), GetTransform().Forward());
}

void HouseBuilding::ShowScaffold()
{
    _buildingAniamtion->GetGameObject().SetActive(true);
    _buildingAniamtion->PlayerShowAnimantion();
    ClearPlot();
}

void HouseBuilding::HideScaffold()
{
    _buildingAniamtion->GetGameObject().SetActive(true);
    // The scaffold is switched off only when its animation has ended, or it would vanish at once.
    _buildingAniamtion->PlayerHideAnimation().OnComplete(this, &HouseBuilding::RemoveScaffold);
}

void HouseBuilding::RemoveScaffold()
{
    _buildingAniamtion->GetGameObject().SetActive(false);
}

void HouseBuilding::Describe(Fields& fields)
{
    fields("data", _data);
    fields("houseType", _type); // "type" names the class
    fields("buildingTimeSec", _buildingTimeSec);
    fields("buildingAniamtion", _buildingAniamtion);
    fields("levelViews", _levelViews);
    fields("buildingHealthModel", _buildingHealthModel);
}
} // namespace Game
