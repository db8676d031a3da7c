#pragma once

#include "ui/views/ViewBase.h"

class Label;

namespace Game::Views
{
// Asks a question that can be answered by two buttons. The code that opens it sets the texts and listens.
class QuestionPopupView : public ViewBase, public IBackView
{
public:
    void SetTextTitle(std::string_view text);
    void SetTextDescription(std::string_view text);
    void SetTextOkButton(std::string_view text);
    void SetTextBackButton(std::string_view text);
    // Warns that the answer can't be undone. Lasts until it is set again; not all templates can.
    void SetIsDanger(bool isDanger);

    Event<> OnApply;
    Event<> OnClose;
    void Back() override { OnClose(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _titleText;
    Ref<Label> _descriptionText;
    Ref<Label> _okButtonText;
    Ref<Label> _backButtonText;
    Ref<GameObject> _danger;
    Ref<Label> _dangerText;
};

// Asks whether to begin the game anew.
class RestartGamePopupView : public QuestionPopupView
{
};

// Asks whether to travel home from the settings. Nothing opens it yet.
class QuestionTeleportPopupView : public QuestionPopupView
{
};

// Tells the player something; the only answer is to agree.
class NotificationPopupView : public ViewBase, public IBackView
{
public:
    void SetTextTitle(std::string_view text);
    void SetTextDescription(std::string_view text);
    void SetTextOkButton(std::string_view text);

    Event<> OnOk;
    void Back() override { OnOk(); }

    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    Ref<Label> _titleText;
    Ref<Label> _descriptionText;
    Ref<Label> _okButtonText;
};
} // namespace Game::Views
