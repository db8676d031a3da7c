#pragma once

#include "engine/scene/Component.h"
#include "persistence/DataBase.h"
#include "world/markers/GuideToken.h"

namespace Game::Models
{
class GameUpdateModel;
}
namespace Game::Views
{
class IView;
}

namespace Game
{
class HouseBuilding;
struct HouseLevelInfo;

// Gives the steps of the tutorial access to the objects on the island.  It also
// contains a short lesson: to open the window of the town hall, to gather its
// materials, and to build it. The game doesn't use that lesson; InitTutorial would
// begin it.
class SimpleTutorialController : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int tutorialStep = 0; // 0: open the window, 1: stone, 2: wood, 3: build
        bool isComplete = false;
        void Describe(Fields& fields) override;
    };

    // The instance in the loaded place, or none.
    static Ref<SimpleTutorialController> Find();

    const Ref<HouseBuilding>& Townhall() const { return townhall; }
    const std::string& TownhallIcon() const { return townhallIcon; }
    const Ref<HouseBuilding>& Tools() const { return tools; }
    const Ref<GameObject>& Rabbit() const { return rabbit; } // these three appear when they are switched on
    const Ref<GameObject>& Wolf() const { return wolf; }
    const Ref<GameObject>& FirePlace() const { return firePlace; }

    void InitTutorial();
    int TutorialStep() const { return data->tutorialStep; }
    void SetTutorialStep(int step);
    bool IsComplete() const { return data->isComplete; }
    void SetIsComplete(bool isComplete);

    void Describe(Fields& fields) override;

private:
    struct Resource
    {
        const char* name;
        const char* message;
        std::string SimpleTutorialController::*icon;
        OutLineMinableObjectID outLineMinableObjectID;
        GuideToken SimpleTutorialController::*token;
    };
    static const Resource resources[];

    void StartStep(int step);
    void OnWindow();
    void OnAddItems(int, int) { CheckResource(); }
    void CheckResource();
    void EndGathering();
    void UpdateToken();
    void CompleteTutorial(Ref<HouseBuilding>);
    const Resource& Current() const { return resources[TutorialStep() - 1]; }
    int Price(const char* name) const;

    std::shared_ptr<Data> data = Share<Data>();
    Ref<HouseBuilding> townhall, tools;
    Ref<GameObject> rabbit, wolf, firePlace;
    std::string townhallIcon, stoneIcon, woodIcon;
    bool _isGathering = false;
    GuideToken stoneToken{"toeken_stone", 12, 1}, woodToken{"toeken_tree", 11, 2};
    Ref<Views::IView> view;
};
} // namespace Game
