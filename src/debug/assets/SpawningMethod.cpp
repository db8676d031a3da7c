/*
 * Carries developers' choices for test spawners from two input controls to the shared settings.
 * The view reads a control when one of its Change methods is called and raises an event with the
 * value. The controller listens to these events, checks the values and stores the valid ones;
 * others are dropped and the setting stays as it was. A separate component shows or hides an
 * object to suit the spawn method it is told.
 */
#include "core/EditorGameSettings.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"

#include <charconv>

// The controls with which developers choose how test spawners work.
class SpawningMethodView : public Component
{
public:
    Event<int> OnDropdownValueChanged;
    Event<const std::string&> OnInputFieldValueChanged;
    // Takes no argument: the current value is read from the control itself, so the caller needn't
    // know it.
    void ChangeDropdownValue() { OnDropdownValueChanged(_dropdown->Value()); }
    void ChangeInputFieldValue() { OnInputFieldValueChanged(_inputField->GetText()); }
    void Describe(Fields& fields) override
    {
        fields("_dropdown", _dropdown);
        fields("_inputField", _inputField);
    }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("ChangeDropdownValue", &SpawningMethodView::ChangeDropdownValue);
        list("ChangeInputFieldValue", &SpawningMethodView::ChangeInputFieldValue);
    }

private:
    Ref<Dropdown> _dropdown;
    Ref<InputField> _inputField;
};
REGISTER_TYPE(SpawningMethodView)

// Shows the number of objects per frame only for the method that uses it.
class CountPerFrameInputFieldActivateController : public Component
{
public:
    void HandleSpawnMethodChanged(SpawnMethod method)
    {
        // Also hides the object again for every other method, so it needs a call at each change,
        // not just for SeveralInAFrame.
        _goToActivate->SetActive(method == SpawnMethod::SeveralInAFrame);
    }
    void Describe(Fields& fields) override { fields("_goToActivate", _goToActivate); }
    static void Methods(MethodList& list)
    {
        Component::Methods(list);
        list("HandleSpawnMethodChanged", &CountPerFrameInputFieldActivateController::HandleSpawnMethodChanged);
    }

private:
    Ref<GameObject> _goToActivate;
};
REGISTER_TYPE(CountPerFrameInputFieldActivateController)

class SpawningMethodViewController : public Component
{
public:
    void OnEnable() override
    {
        Listen(_view->OnDropdownValueChanged, &SpawningMethodViewController::OnMethod);
        Listen(_view->OnInputFieldValueChanged, &SpawningMethodViewController::OnCount);
    }
    void Describe(Fields& fields) override { fields("_view", _view); }

private:
    void OnMethod(int value)
    {
        // The dropdown gives a plain number, which is checked before the cast because a cast
        // accepts numbers that have no enumerator. FromPool serves as the upper end, so a method
        // placed after it would be refused here.
        if (value >= 0 && value <= static_cast<int>(SpawnMethod::FromPool))
            EditorGameSettings::Instance()->SetSpawnMethod(static_cast<SpawnMethod>(value));
    }
    void OnCount(const std::string& text)
    {
        int count = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), count);
        // The whole text must be a number. "12" gives 12, but "12a" stops at the letter and is
        // refused, as are an empty text, a leading space and a number too large for int.
        if (error == std::errc() && end == text.data() + text.size())
            EditorGameSettings::Instance()->SetSpawnPerFrame(count);
    }

    Ref<SpawningMethodView> _view;
};
REGISTER_TYPE(SpawningMethodViewController)
