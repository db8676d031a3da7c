/*
 * Switches scene objects on and off according to the step in TutorialModel. Both components work
 * from a list of settings: they apply it once when they are enabled and again at each step change,
 * going through the whole list every time. They differ in the end of the tutorial, which only
 * TutorialRestrictionController listens for and checks.
 */
#include "core/ModelsSystem.h"
#include "engine/scene/GameObject.h"
#include "story/tutorial/TutorialModel.h"

// Objects that are in the scene only during some steps of the tutorial.
namespace Game
{
using Models::TutorialModel;

namespace
{
Ref<TutorialModel> Model()
{
    return Core::Model<TutorialModel>();
}
} // namespace

// Shows barriers and the like, each from one step to another, and never after the tutorial.
class TutorialRestrictionController : public Component
{
public:
    struct StepRestriction
    {
        // Both ends count: 2 and 4 show the object at steps 2, 3 and 4. The defaults of 0 show it
        // at step 0 only.
        int firstStep = 0;
        int lastStep = 0;
        Ref<GameObject> restrictionGO;
        void Describe(Fields& fields)
        {
            fields("firstStep", firstStep);
            fields("lastStep", lastStep);
            fields("restrictionGO", restrictionGO);
        }
    };

    void OnEnable() override
    {
        Model()->Init();
        Listen(Model()->OnComplete, &TutorialRestrictionController::Show);
        Listen(Model()->OnStepChanged, &TutorialRestrictionController::Show);
        // The events report only later changes, so the present step has to be applied here.
        Show();
    }
    void Describe(Fields& fields) override { fields("restrictions", _restrictions); }

private:
    void Show()
    {
        const int step = Model()->Step();
        // If two entries name the same object, the later one decides, as each entry sets the state
        // anew.
        for (const StepRestriction& restriction : _restrictions)
            restriction.restrictionGO->SetActive(
                !Model()->IsComplete() && restriction.firstStep <= step && step <= restriction.lastStep);
    }

    std::vector<StepRestriction> _restrictions;
};
REGISTER_TYPE(TutorialRestrictionController)

// Shows or hides objects at certain steps. After the tutorial they stay as they were at the last step.
class TutorialObjectsEnabler : public Component
{
public:
    NAMED_ENUM_IN_CLASS(ActivationType, BeforeStep, OnlyOnStep, AfterStep)

    struct ObjectSettings
    {
        Ref<GameObject> object;
        int targetStep = 0;
        ActivationType activationType = ActivationType::BeforeStep;
        void Describe(Fields& fields)
        {
            fields("object", object);
            fields("targetStep", targetStep);
            fields("activationType", activationType);
        }
        // The target step itself belongs to all three types. With a target of 5, BeforeStep is
        // true up to and including 5, OnlyOnStep at 5 alone, and AfterStep from 5 on.
        bool IsThere(int step) const
        {
            switch (activationType)
            {
            case ActivationType::AfterStep:
                return step >= targetStep;
            case ActivationType::OnlyOnStep:
                return step == targetStep;
            case ActivationType::BeforeStep:
                break;
            }
            return step <= targetStep;
        }
    };

    void OnEnable() override
    {
        Listen(Model()->OnStepChanged, &TutorialObjectsEnabler::Show);
        Show();
    }
    void Describe(Fields& fields) override { fields("settings", _settings); }

private:
    void Show()
    {
        for (const ObjectSettings& setting : _settings)
            setting.object->SetActive(setting.IsThere(Model()->Step()));
    }

    std::vector<ObjectSettings> _settings;
};
REGISTER_TYPE(TutorialObjectsEnabler)
} // namespace Game
