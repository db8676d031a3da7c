#pragma once

#include "debug/menu/SectionBase.h"
#include "engine/scene/Component.h"

namespace ActionsCollections::UI
{
// A column of buttons, created anew from a template each time.
class ButtonsPanel : public Component
{
public:
    void RemoveAllButtons();
    void Describe(Fields& fields) override;

protected:
    void AddButton(const std::string& label, std::function<void()> press);

    Ref<Transform> _content;
    Ref<GameObject> _backButtonHolder; // isn't removed with the others; may be none
    Ref<GameObject> _buttonPrefab;     // a Button, with a Label somewhere below it
};

class SectionsPanel : public ButtonsPanel
{
public:
    using OnSectionSelected = std::function<void(const std::shared_ptr<SectionBase>&)>;
    void SetData(const SectionsList& sections, const OnSectionSelected& onSectionSelected);
    void AddActionsButtons(const SectionsList& sections, const OnSectionSelected& onSectionSelected);
};

class ActionsPanel : public ButtonsPanel
{
public:
    void SetData(const SectionBase& section, std::function<void()> onBackButton);
    void AddActionsButtons(const ActionsList& actions);
    void SetBackButton(std::function<void()> onBackButton);
};

// The developers' menu: a button for each section, and then one for each action of the chosen section. An action runs
// at once.
class DebugActionsController : public Component
{
public:
    const SectionsList& Sections() const;
    void DisplaySections();
    void DisplaySection(const SectionBase& section);
    void OnSectionSelected(const SectionBase& section) { DisplaySection(section); }
    void OnBackButton() { DisplaySections(); }

    void Start() override { DisplaySections(); }
    void Describe(Fields& fields) override;

private:
    Ref<SectionsPanel> sectionsPanel;
    Ref<ActionsPanel> actionsPanel;
};
} // namespace ActionsCollections::UI
