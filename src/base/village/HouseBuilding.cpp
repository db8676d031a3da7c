#include "base/village/HouseBuilding.h"

#include "base/building/BuildingHealthModel.h"
#include "base/building/DemolitionProcess.h"
#include "base/placement/BuildingPiece.h"
#include "base/village/HouseViewAnimation.h"
#include "control/scenes/PlayerScenesModel.h"
#include "core/ids/AudioID.h"
#include "core/ModelsSystem.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/tween/Tween.h"
#include "ui/audio/AudioSystem.h"
#include "world/objects/RestingThings.h"
#include "world/objects/WorldObjectModel.h"
#include "world/time/GameTimeModel.h"

namespace Game
{
REGISTER_TYPE(HouseBuilding)
REGISTER_TYPE_AS("HouseBuilding.Data", HouseBuilding::Data)

using Sundrift::Building::BuildingPiece;

namespace
{
constexpr std::int64_t ticksPerSecond = 10'000'000;

std::int64_t Now()
{
    return Core::Model<Models::GameTimeModel>()->RealTimeNowTick();
}

// Half the size of a part of the walls: a box, or a capsule for a round tower.
std::optional<Vector3> HalfSize(const Collider& walls)
{
    if (const auto* const tower = dynamic_cast<const CapsuleCollider*>(&walls))
        return Vector3(tower->Radius(), tower->Height() / 2, tower->Radius());
    if (const auto* const box = dynamic_cast<const BoxCollider*>(&walls))
        return box->Size() / 2.0f;
    return {};
}

// Nobody can enter the house, so whatever its walls have closed in, such as a tomb or a chest, is put before them.
void PutBefore(const Collider& walls, const Vector3& half, const GameObject& all)
{
    constexpr float gap = 0.5f, smallThing = 0.5f, person = 0.4f;
    const Transform& house = walls.GetTransform();
    for (const Ref<Collider>& body :
         Physics::OverlapBox(house.TransformPoint(walls.Center()), half, house.Rotation(), Layers::All))
    {
        const Ref<Resting> bag = body->GetGameObject().GetComponentInParent<Resting>();
        const Ref<BuildingPiece> piece = body->GetGameObject().GetComponentInParent<BuildingPiece>();
        if (!bag && !piece)
            continue;
        const Vector3 place =
            house.InverseTransformPoint((bag ? bag->GetTransform() : piece->GetTransform()).Position());
        const Vector3 away = glm::abs(place - walls.Center());
        const bool isRound = dynamic_cast<const CapsuleCollider*>(&walls);
        if (isRound ? std::hypot(away.x, away.z) >= half.x : away.x >= half.x || away.z >= half.z)
            continue;
        // Somebody can still get to a chest between others.
        const float radius = bag ? smallThing : std::max(piece->Bounds().extents.x, piece->Bounds().extents.z) + person;
        const Vector3 front = house.TransformPoint({place.x, 0, walls.Center().z + half.z + gap + radius});
        const Vector3 free = RoomToLie(front, radius, &all);
        if (bag)
        {
            bag->PutAside(free);
            continue;
        }
        piece->GetComponent<WorldObjectModel>()->MoveTo(free, house.Rotation());
        if (const auto demolition = piece->GetComponent<DemolitionProcessModel>())
            demolition->PlaceAnew();
    }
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
    if (std::exchange(_isInitialized, true))
        return;
    Core::Storage::LoadRecord(_data);
    LimitWait();
    if (IsBuildingProcess())
        ShowScaffold();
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
        const bool isPresent = static_cast<int>(i) == Level();
        view.GetGameObject().SetActive(isPresent);
        if (isPresent && animate)
            view.PlayerShowAnimantion();
        else if (isPresent)
            view.SetShowedPosition();
    }
    StartRoutine(ClearPlot());
}

Routine HouseBuilding::ClearPlot()
{
    const auto scenes = Core::Model<Models::PlayerScenesModel>();
    do
        co_await NextFrame(); // the house may have been finished while the game was closed
    while (scenes->SceneLoading());
    const Ref<HouseViewAnimation> view = Level() > 0 ? GetLevelView() : _buildingAniamtion;
    if (!view || !view->GetGameObject().IsActiveSelf())
        co_return;
    for (const Ref<Collider>& walls : view->GetGameObject().GetComponentsInChildren<Collider>())
        if (const auto half = HalfSize(*walls); half && walls->IsEnabled() && !walls->IsTrigger() && Carries(*walls))
            PutBefore(*walls, *half, GetGameObject()); // but not out of people, who carry nothing
}

void HouseBuilding::ShowScaffold()
{
    _buildingAniamtion->GetGameObject().SetActive(true);
    _buildingAniamtion->PlayerShowAnimantion();
    StartRoutine(ClearPlot());
}

void HouseBuilding::HideScaffold()
{
    _buildingAniamtion->GetGameObject().SetActive(true);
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
