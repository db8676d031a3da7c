/*
 * Switches the developers' menu between two panels: the list of sections and the actions of one
 * section. Choosing a section hides the first panel and fills the second, and the back button does
 * the reverse. A panel is emptied and filled anew each time it is shown, so it follows changes in
 * the collection. A button keeps its action in a small component on its own object, which lets a
 * button that stays, such as the back button, get a new action.
 */
#include "debug/menu/DebugActionsController.h"

#include "debug/menu/DebugActionCollection.h"
#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace ActionsCollections::UI
{
REGISTER_TYPE(SectionsPanel)
REGISTER_TYPE(ActionsPanel)
REGISTER_TYPE(DebugActionsController)

namespace
{
// The action of a button in the menu. Setting a new one replaces the old.
class ButtonPress : public Component
{
public:
    static void Set(const Ref<Button>& button, std::function<void()> press)
    {
        Ref<ButtonPress> own = button->GetComponent<ButtonPress>();
        // The click is connected only when the component is new. For a button that stays, a second
        // connection would run the action twice.
        if (!own)
        {
            own = button->GetGameObject().AddComponent<ButtonPress>();
            button->OnClick.Add(own.Get(), &ButtonPress::Press);
        }
        own->_press = std::move(press);
    }

private:
    // Copies the action first, as it may remove the button.
    void Press()
    {
        if (const auto press = _press)
            press();
    }
    std::function<void()> _press;
};
REGISTER_TYPE(ButtonPress)
} // namespace

void ButtonsPanel::Describe(Fields& fields)
{
    fields("_content", _content);
    fields("_backButtonHolder", _backButtonHolder);
    fields("_buttonPrefab", _buttonPrefab);
}

void ButtonsPanel::RemoveAllButtons()
{
    // Goes from the last child to the first, so that a removal doesn't shift those still to be
    // visited. Without a back button holder the comparison never matches and all children go.
    for (int i = _content->ChildCount() - 1; i >= 0; --i)
        if (GameObject& child = _content->Child(i)->GetGameObject(); _backButtonHolder.Get() != &child)
            Destroy(child);
}

void ButtonsPanel::AddButton(const std::string& label, std::function<void()> press)
{
    GameObject& button = Instantiate(_buttonPrefab, _content);
    // The template may be inactive, and its copy would then stay invisible.
    button.SetActive(true);
    button.GetComponentInChildren<Label>()->SetText(label);
    ButtonPress::Set(button.GetComponent<Button>(), std::move(press));
}

void SectionsPanel::SetData(const SectionsList& sections, const OnSectionSelected& onSectionSelected)
{
    RemoveAllButtons();
    AddActionsButtons(sections, onSectionSelected);
}

void SectionsPanel::AddActionsButtons(const SectionsList& sections, const OnSectionSelected& onSectionSelected)
{
    // The lambda copies both the callback and the pointer to the section. The references used here
    // are gone by the time of the click, while the copy keeps the section alive.
    for (const auto& section : sections)
        AddButton(section->SectionName(), [=] { onSectionSelected(section); });
}

// Adds the back button first, so that it exists even if an action can't be created.
void ActionsPanel::SetData(const SectionBase& section, std::function<void()> onBackButton)
{
    RemoveAllButtons();
    SetBackButton(std::move(onBackButton));
    AddActionsButtons(section.Actions());
}

void ActionsPanel::AddActionsButtons(const ActionsList& actions)
{
    // The button holds its own copy of the action's pointer, independent of the list passed in.
    for (const auto& action : actions)
        AddButton(action->OperationName(), [=] { action->DoAction(); });
}

void ActionsPanel::SetBackButton(std::function<void()> onBackButton)
{
    // Unlike the list of sections, this panel does need a holder, with a Button on it or below it.
    ButtonPress::Set(_backButtonHolder->GetComponentInChildren<Button>(), std::move(onBackButton));
}

const SectionsList& DebugActionsController::Sections() const
{
    return DebugActions::DebugActionCollection::Instance().Sections();
}

void DebugActionsController::DisplaySections()
{
    sectionsPanel->GetGameObject().SetActive(true);
    actionsPanel->GetGameObject().SetActive(false);
    // The list is fetched again here, so sections inserted or reset since the last time appear on
    // going back. The callback refers to this controller, which has to outlive the buttons.
    sectionsPanel->SetData(Sections(), [this](const auto& section) { OnSectionSelected(*section); });
}

void DebugActionsController::DisplaySection(const SectionBase& section)
{
    sectionsPanel->GetGameObject().SetActive(false);
    actionsPanel->GetGameObject().SetActive(true);
    // The section is used only during this call; the buttons keep its actions, not the section.
    actionsPanel->SetData(section, [this] { OnBackButton(); });
}

void DebugActionsController::Describe(Fields& fields)
{
    fields("sectionsPanel", sectionsPanel);
    fields("actionsPanel", actionsPanel);
}
} // namespace ActionsCollections::UI
