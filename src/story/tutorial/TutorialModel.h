#pragma once

#include "core/ids/Ids.h"
#include "persistence/InitableModel.h"

namespace Core::Controllers
{
class TutorialModificator;
}

namespace Game::Models
{
// How far the player is in the tutorial. The whole game asks here whether it runs or is complete. A reset of the game
// keeps it.
//
// Two flows can lead through it: steps that the tutorial's controller runs (SetNextStep), and a list of objectives, one
// a step (EndStep).
class TutorialModel : public Core::Storage::InitableModel
{
public:
    class TutorialModelData : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        bool isActive = false;
        bool IsComplete = false;
        bool IsStart = false;
        bool IsHasObjectiveId = false;
        bool ResetedToConstruction = false;
        bool IsPostTutorialCompleated = false;
        std::uint16_t ObjectiveId = 0;
        int Step = 0;
        void Describe(Fields& fields) override;
    };
    static constexpr int STEPS_COUNT = 13;

    bool IsActive() const { return _data->isActive; } // the controller runs its steps
    bool IsComplete() const { return _data->IsComplete; }
    bool IsStart() const { return _data->IsStart; } // a new game was started
    bool IsTutorialNow() const { return IsStart() && !IsComplete(); }
    int Step() const { return _data->Step; }
    bool FirstStepNotBegin() const { return Step() <= 0; }
    bool IsHasObjectiveId() const { return _data->IsHasObjectiveId; }
    std::uint16_t ObjectiveId() const { return _data->ObjectiveId; } // its id in ObjectivesModel
    bool ResetedToConstruction() const { return _data->ResetedToConstruction; }
    bool IsPostTutorialCompleted() const { return _data->IsPostTutorialCompleated; }

    // These setters raise no events.
    void SetIsActive(bool value) { Write(&TutorialModelData::isActive, value); }
    void SetIsComplete(bool value) { Write(&TutorialModelData::IsComplete, value); }
    void SetIsStart(bool value) { Write(&TutorialModelData::IsStart, value); }
    void SetIsHasObjectiveId(bool value) { Write(&TutorialModelData::IsHasObjectiveId, value); }
    void SetObjectiveId(std::uint16_t value) { Write(&TutorialModelData::ObjectiveId, value); }
    void SetResetedToConstruction(bool value) { Write(&TutorialModelData::ResetedToConstruction, value); }
    void SetIsPostTutorialCompleted(bool value) { Write(&TutorialModelData::IsPostTutorialCompleated, value); }

    void StartTutorial();    // for a new game
    void ActivateTutorial(); // starts to run its steps
    void SetStep(int step);
    void SetNextStep(); // after the last step the tutorial is complete
    void CompleteTutorial();
    // Completes the tutorial without raising OnComplete, because the player hasn't really played it.
    void SkipTutorial();
    // Goes back to the first step of a started game, without events.
    void ResetTutorial();
    // Does the same, but goes back to the step where building begins.
    void ResetToConstrution();

    // For the flow of objectives.
    void EndStep() { EndStepTo(Step() + 1); }
    void EndStepTo(int step);
    void Complete() { SetIsComplete(true); }
    void Save(std::uint16_t objectiveId);
    bool IsTutorialCompleted() const { return Step() >= static_cast<int>(_objectiveIDs.size()); }
    ObjectiveID ObjectiveIDCurrent() const; // None after the last one
    int StepLast() const { return static_cast<int>(_objectiveIDs.size()) - 1; }

    using Modificator = Ref<Core::Controllers::TutorialModificator>;
    const Modificator& StartModificator() const { return _startModificator; }
    const Modificator& StartPostTutorialModificator() const { return _startPostTutorialModificator; }
    const Modificator& PostTutorialModificator() const { return _postTutorialModificator; }
    // The lessons that go on after the player has completed the tutorial, until the game is closed. May be none.
    const Modificator& LessonsModificator() const { return _lessonsModificator; }
    // Makes a modificator that lists nothing. It replaces the one returned before.
    Modificator NoModificator();

    // The steps that explain the parts of a house.
    int BuildFoundationStep() const { return _buildFoundationStep; }
    int BuildWallsStep() const { return _buildWallsStep; }
    int BuildRoofStep() const { return _buildRoofStep; }
    int BuildDoorStep() const { return _buildDoorStep; }

    Event<> OnStart;
    Event<> OnIsActiveChanged;
    Event<> OnStepChanged;
    Event<> OnComplete;
    Event<> OnSkipTutorial;
    Event<> OnEndStep; // for the flow of objectives; raised before anything is saved
    Event<> OnNextStep;

    TutorialModel();
    ~TutorialModel() override;
    void Start() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    std::shared_ptr<Core::Storage::DataBase> DataBase() const override { return _data; }
    template <class T>
    void Write(T TutorialModelData::*field, std::type_identity_t<T> value)
    {
        (*_data).*field = value;
        _data->ChangeData();
    }
    void Restart(int step);
    void Test_SetStep() { SetStep(_testTutorStep); }

    std::shared_ptr<TutorialModelData> _data = Share<TutorialModelData>();
    std::vector<ObjectiveID> _objectiveIDs;
    int _constructionFirstStep = 0;
    int _buildFoundationStep = 0;
    int _buildWallsStep = 0;
    int _buildRoofStep = 0;
    int _buildDoorStep = 0;
    int _testTutorStep = 0;
    Modificator _startModificator;
    Modificator _startPostTutorialModificator;
    Modificator _postTutorialModificator;
    Modificator _lessonsModificator;
    std::unique_ptr<Core::Controllers::TutorialModificator> _noModificator;
};
} // namespace Game::Models
