/*
 * Passes texts to the labels of the popups and lists their events under the names of actions. The
 * views make no decisions: they raise an event for the answer, and whoever listens acts on it and
 * closes the popup if need be. The restart and teleport popups inherit all their behaviour from
 * QuestionPopupView and are separate only as types.
 */
#include "ui/popups/PopupViews.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Label.h"

namespace Game::Views
{
REGISTER_TYPE(QuestionPopupView)
REGISTER_TYPE(RestartGamePopupView)
REGISTER_TYPE(QuestionTeleportPopupView)
REGISTER_TYPE(NotificationPopupView)

void QuestionPopupView::SetTextTitle(std::string_view text)
{
    _titleText->SetText(text);
}
void QuestionPopupView::SetTextDescription(std::string_view text)
{
    _descriptionText->SetText(text);
}
void QuestionPopupView::SetTextOkButton(std::string_view text)
{
    _okButtonText->SetText(text);
    // This label is optional. Where a template has it, it repeats the caption of the OK button, so
    // both are set together.
    if (_dangerText)
        _dangerText->SetText(text);
}
void QuestionPopupView::SetTextBackButton(std::string_view text)
{
    _backButtonText->SetText(text);
}

void QuestionPopupView::SetIsDanger(bool isDanger)
{
    _danger->SetActive(isDanger);
}

void QuestionPopupView::Describe(Fields& fields)
{
    fields("_titleText", _titleText);
    fields("_descriptionText", _descriptionText);
    fields("_okButtonText", _okButtonText);
    fields("_backButtonText", _backButtonText);
    fields("_danger", _danger);
    fields("_dangerText", _dangerText);
}

void QuestionPopupView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    // The events themselves are listed, with no handler between. Back() raises OnClose as well, so
    // listeners can't tell it from "ActionClose".
    list("ActionApply", &QuestionPopupView::OnApply);
    list("ActionClose", &QuestionPopupView::OnClose);
}

void NotificationPopupView::SetTextTitle(std::string_view text)
{
    _titleText->SetText(text);
}
void NotificationPopupView::SetTextDescription(std::string_view text)
{
    _descriptionText->SetText(text);
}
void NotificationPopupView::SetTextOkButton(std::string_view text)
{
    _okButtonText->SetText(text);
}

void NotificationPopupView::Describe(Fields& fields)
{
    fields("_titleText", _titleText);
    fields("_descriptionText", _descriptionText);
    fields("_okButtonText", _okButtonText);
}

void NotificationPopupView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    // Back() raises the same event, so going back counts as agreeing.
    list("ActionOk", &NotificationPopupView::OnOk);
}
} // namespace Game::Views
