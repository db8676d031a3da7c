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

// Holds what the tutorial needs of the island, for its steps.
//
// It also has a short lesson of its own: to open the window of the town hall, to gather what it costs, and to build it.
// Nobody gives it; InitTutorial would begin it.
class SimpleTutorialController : public Component
{
public:
    class Data : public Core::Storage::DataBase
    {
    public:
        int tutorialStep = 0; // open the window, stone, wood, build
        bool isComplete = false;
        void Describe(Fields& fields) override;
    };

    // That of the present place, or none.
    static Ref<SimpleTutorialController> Find();

    const Ref<HouseBuilding>& Townhall() const { return townhall; }
    const std::string& TownhallIcon() const { return townhallIcon; }
    const Ref<HouseBuilding>& Tools() const { return tools; }
    const Ref<GameObject>& Rabbit() const { return rabbit; } // these come when they are switched on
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
