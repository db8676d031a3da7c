#pragma once

#include "base/village/HouseBuildingInfo.h"
#include "world/objects/IData.h"

class Target;

namespace Game
{
class BuildingHealthModel;
class HouseViewAnimation;

// A house of the village, or the place where it will stand. Its next level takes real time to build, which goes on
// while the game is closed. Child objects show the house at each level, and the building site.
class HouseBuilding : public Component, public IData
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        std::int64_t startBuildingTimeTicks = 0;
        int level = 0; // 0: not built
        bool isBuildingProcess = false;
        bool isTimerUpgrade = true; // ends by itself; else CompleteBuildingProcess ends it
        void Describe(Fields& fields) override;
    };

    HouseBuildingType Type() const { return _type; }
    int Level() const { return _data->level; }
    bool IsBuildingProcess() const { return _data->isBuildingProcess; } // of the next level
    bool IsTimerUpgrade() const { return _data->isTimerUpgrade; }
    std::int64_t StartBuildingTimeTicks() const { return _data->startBuildingTimeTicks; }
    std::int64_t BuildingTimeTicks() const;       // whole seconds
    std::int64_t BuildingTimeRemaining() const;   // in ticks; below 0 when it is overdue
    Ref<HouseViewAnimation> GetLevelView() const; // that of the present level, or none

    // StartBuildingProcess does nothing if the house is already being built, the others do nothing if it isn't.
    void StartBuildingProcess(bool isTimerUpgrade);
    void CompleteBuildingProcess();
    void BreakBuildingProcess(); // the level stays
    void ClearPlot();            // puts out what its walls have closed in

    // Raised for each house that is loaded with its scene, and that goes with it.
    static inline Event<const Ref<HouseBuilding>&> OnCome;
    static inline Event<const Ref<HouseBuilding>&> OnGo;
    Event<> OnStateChanged; // also after loading
    Event<Ref<HouseBuilding>> OnStartBuildingProcess;
    Event<Ref<HouseBuilding>> OnCompleteBuildingProcess;

    Game::Uniques Uniques() const override { return {_data}; }
    void UUIDInitialize() override;
    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void OnDestroy() override;
    void Describe(Fields& fields) override;

private:
    void Initialize();
    // After the clock was set back, the wait must not be longer than the whole building time.
    void LimitWait();
    void UpdateLevelView(bool animate);
    void ShowScaffold();
    void HideScaffold();
    void RemoveScaffold();

    std::shared_ptr<Data> _data = Share<Data>();
    HouseBuildingType _type{};
    float _buildingTimeSec = 60;
    Ref<HouseViewAnimation> _buildingAniamtion;       // the scaffold
    std::vector<Ref<HouseViewAnimation>> _levelViews; // from level 0
    Ref<BuildingHealthModel> _buildingHealthModel;    // or none
    bool _isInitialized = false;
};
} // namespace Game
