/*
 * Shows the state of a treasure hunt as text and offers the one button that fits it. SetModel
 * stores the model, draws it and subscribes to four of its events, each of which draws again. A
 * button's method only calls the model; the view itself changes when the model raises an event in
 * answer. OnDisable ends the subscriptions, and the next SetModel makes them again.
 */
#include "activities/treasure_hunt/TreasureHuntModel.h"
#include "engine/object/Enumeration.h"
#include "engine/ui/Label.h"
#include "ui/views/ViewBase.h"

namespace Game::Views
{
using Models::TreasureHuntModel;
using Models::TreasureHuntState;

// Shows developers the state of the treasure hunt, with a button for its next step.
class TreasureHuntDebugView : public ViewBase, public Models::ITreasureHuntDebugView
{
public:
    void SetModel(const Ref<TreasureHuntModel>& model) override
    {
        huntModel = model;
        Refresh();
        // The drawing above is done on every call, but the subscription just once, or a single
        // change would call Refresh several times.
        if (std::exchange(isSubscribed, true))
            return;
        for (Event<>* const change : Changes())
            change->Add(this, &TreasureHuntDebugView::Refresh);
    }
    void OnDisable() override
    {
        ViewBase::OnDisable();
        // The flag is cleared even if there is no model, so that a later SetModel subscribes
        // again.
        if (!std::exchange(isSubscribed, false) || !huntModel)
            return;
        for (Event<>* const change : Changes())
            change->Remove(this, &TreasureHuntDebugView::Refresh);
    }

    void AddBottle() { huntModel->StartWaitActivateMode(); }
    void StartReciveMode() { huntModel->StartReciveBottleMode(); }
    void EndDigMode() { huntModel->DiggingTimeOut(huntModel->Now()); }

    void Describe(Fields& fields) override
    {
        fields("statusString", statusString);
        fields("btnAddBottle", btnAddBottle);
        fields("btnStartReciveMode", btnStartReciveMode);
        fields("btnEndDigMode", btnEndDigMode);
    }
    static void Methods(MethodList& list)
    {
        ViewBase::Methods(list);
        list("AddBottle", &TreasureHuntDebugView::AddBottle);
        list("StartReciveMode", &TreasureHuntDebugView::StartReciveMode);
        list("EndDigMode", &TreasureHuntDebugView::EndDigMode);
    }

private:
    // Adding and removing both go through this list, so the two can't drift apart. The pointers
    // lead into the model, which therefore has to be set before the call.
    std::array<Event<>*, 4> Changes() const
    {
        return {
            &huntModel->OnBeginRecive, &huntModel->OnWaitActivate, &huntModel->OnBeginDigMode,
            &huntModel->OnDiggingTimeOut};
    }
    void Refresh()
    {
        const TreasureHuntState state = huntModel->State();
        statusString->SetText("Status: " + std::string(NameOf(state)));
        // The three conditions exclude each other, so at most one button is visible. While
        // digging, for example, that is btnEndDigMode, and in a state not named here there is
        // none.
        btnAddBottle->SetActive(state == TreasureHuntState::reciveBottle);
        btnStartReciveMode->SetActive(state == TreasureHuntState::wait);
        btnEndDigMode->SetActive(state == TreasureHuntState::digging);
    }

    Ref<Label> statusString;
    Ref<GameObject> btnAddBottle, btnStartReciveMode, btnEndDigMode;
    Ref<TreasureHuntModel> huntModel;
    bool isSubscribed = false;
};
REGISTER_TYPE(TreasureHuntDebugView)
} // namespace Game::Views
