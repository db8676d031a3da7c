/*
 * Turns reports about items, coins and blueprints into short messages on the screen. Each report
 * goes through Tell, which looks for a visible message with the same view ID and item: Merge adds
 * to it, otherwise Open creates one. A merge may also start a floating text with the added number,
 * which Update moves and fades for a fixed time. The messages themselves are removed by
 * OnEndHideAnimation, when their view reports the end of its animation.
 */
#include "core/ids/ViewConfigID.h"
#include "core/injection/InjectionSystem.h"
#include "engine/text/Format.h"
#include "items/definitions/ItemData.h"
#include "ui/hud/ActionsLogModel.h"
#include "ui/messages/ResourceMessageViews.h"
#include "ui/views/ViewControllerBase.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/status/PlayerStatusModels.h"

namespace Game::Views
{
namespace
{
constexpr float FLOATING_TEXT_DURATION = 1;
// The whole way of a floating text, reached when its move curve gives 1. At 0.5 the text is (2.25,
// 5, 0) away from its start.
const Vector3 floatingWay(4.5f, 10, 0);

// Describes one kind of message. Messages of the same kind about the same item are merged.
struct Kind
{
    // Together with the item id this is the key by which Tell finds a visible message, so kinds
    // with the same view share their messages.
    ViewConfigID view{};
    const char* count;        // none: shown without a count
    const char* floatingText; // shown when messages are merged, or none
    // May be null, in which case Open only restarts the view.
    void (ResourceMessageView::*show)();
    // Must not be null, because Merge calls it without a check.
    void (ResourceMessageView::*pulse)();
};
using View = ResourceMessageView;
constexpr Kind gathered{ViewConfigID::MessageAppendResource, "x{0}", "+{0}", &View::PlayShow, &View::PlayPulse};
// Has the same view as gathered, so both add to one message. After 3 gathered items, a bonus of 2
// turns "x3" into "x5" with the bonus pulse, but without a floating text.
constexpr Kind gatheredBonus{
    ViewConfigID::MessageAppendResource, "x{0}", nullptr, &View::PlayShowBonus, &View::PlayPulseBonus};
constexpr Kind crafted{ViewConfigID::MessageCraftResource, "+{0}", "+{0}", nullptr, &View::PlayPulse};
constexpr Kind dropped{ViewConfigID::MessageDestroyResource, "-{0}", "-{0}", nullptr, &View::PlayPulse};
// Without a count format the number is never shown, so OnAttention passes 0.
constexpr Kind attention{ViewConfigID::MessageAttentionResource, nullptr, nullptr, &View::PlayShow, &View::PlayPulse};
constexpr Kind coins{ViewConfigID::MessageAppendCoin, "x{0}", nullptr, &View::PlayShow, &View::PlayPulse};
constexpr Kind blueprints{ViewConfigID::MessageAppendBlueprint, "x{0}", "+{0}", &View::PlayShow, &View::PlayPulse};
} // namespace

// Shows the reports of ActionsLogModel as messages. While a message is visible, it also counts later reports about the
// same item. It disappears when its animation has ended.
class ResourceMessagesViewController : public ViewControllerBase<ResourceMessagesView>
{
public:
    void Update() override
    {
        UpdateFloatingTexts();
        // Read anew in each update, since there may be no column; the messages are then not moved
        // from here.
        if (const auto& conditions = _playerStatusModel->Column)
            View()->StandBelow(*conditions);
    }

protected:
    void Show() override
    {
        _actionsLogModel->AddListener(this, &ResourceMessagesViewController::OnAttention);
        _actionsLogModel->AddListener(this, &ResourceMessagesViewController::OnCrafted);
        _actionsLogModel->AddListener(this, &ResourceMessagesViewController::OnDropped);
        _actionsLogModel->AddListener(this, &ResourceMessagesViewController::OnGathered);
        _actionsLogModel->AddListener(this, &ResourceMessagesViewController::OnGatheredBonus);
        _actionsLogModel->AddListener(this, &ResourceMessagesViewController::OnCoins);
        _actionsLogModel->AddListener(this, &ResourceMessagesViewController::OnBlueprints);
    }
    void Hide() override
    {
        // Each handler added in Show has to be removed here, or it would still receive reports
        // while the view is hidden.
        _actionsLogModel->RemoveListener(this, &ResourceMessagesViewController::OnAttention);
        _actionsLogModel->RemoveListener(this, &ResourceMessagesViewController::OnCrafted);
        _actionsLogModel->RemoveListener(this, &ResourceMessagesViewController::OnDropped);
        _actionsLogModel->RemoveListener(this, &ResourceMessagesViewController::OnGathered);
        _actionsLogModel->RemoveListener(this, &ResourceMessagesViewController::OnGatheredBonus);
        _actionsLogModel->RemoveListener(this, &ResourceMessagesViewController::OnCoins);
        _actionsLogModel->RemoveListener(this, &ResourceMessagesViewController::OnBlueprints);
    }

private:
    struct Message
    {
        // The ID of the view, not a Kind.
        ViewConfigID kind{};
        int itemId; // 0 if it isn't about an item
        int count;
        Ref<ResourceMessageView> view;
    };
    struct FloatingText
    {
        Ref<MessagesFloatingTextView> view;
        Vector3 from;
        float lifeTimeRemaining;
    };

    void OnAttention(const MessageInventoryAttentionData& news) { Tell(attention, news.ItemData, 0); }
    void OnCrafted(const MessageInventoryCraftedData& news) { Tell(crafted, news.ItemData, news.CountItems); }
    void OnDropped(const MessageInventoryDroppedData& news) { Tell(dropped, news.ItemData, news.CountItems); }
    void OnGathered(const MessageInventoryGatheredData& news) { Tell(gathered, news.ItemData, news.CountItems); }
    void OnGatheredBonus(const MessageInventoryGatheredBonusData& news)
    {
        Tell(gatheredBonus, news.ItemData, news.CountItems);
    }
    // Coins and blueprints have no item and both get the id 0; their different views keep them
    // apart.
    void OnCoins(const MessageAppendCoinData& news) { Tell(coins, {}, news.CountCoins); }
    void OnBlueprints(const MessageAppendBlueprintData& news) { Tell(blueprints, {}, news.CountBlueprints); }

    void Tell(const Kind& kind, const Ref<const ItemData>& item, int count)
    {
        const int itemId = item ? item->Id : 0;
        const auto shown = std::ranges::find_if(
            _messages, [&](const Message& message) { return message.kind == kind.view && message.itemId == itemId; });
        if (shown != _messages.end())
            Merge(kind, *shown, count);
        else
            Open(kind, item, count);
    }

    void Open(const Kind& kind, const Ref<const ItemData>& item, int count)
    {
        const auto view = _viewsSystem->Show<ResourceMessageView>(kind.view, View()->ContainerContent());
        view->OnEndHideAnimation.Add(this, &ResourceMessagesViewController::OnEndHideAnimation);
        _messages.push_back({kind.view, item ? item->Id : 0, count, view});
        if (item)
            view->SetIcon(item->Icon);
        if (kind.count)
        {
            // A single piece shows no number. If one more arrives while the message is visible,
            // Merge counts from 1 to 2 and makes the number appear.
            view->SetCountText(count < 2 ? "" : Text::Format(kind.count, count));
            view->SetIsVisibleCount(count > 1);
        }
        view->Restart();
        if (kind.show)
            ((*view).*kind.show)();
    }

    // The message shows the new total and the floating text only what was added: when 2 gathered
    // items join 3, they read "x5" and "+2".
    void Merge(const Kind& kind, Message& message, int count)
    {
        message.count += count;
        ((*message.view).*kind.pulse)();
        if (!kind.count)
            return;
        message.view->SetCountText(Text::Format(kind.count, message.count));
        message.view->SetIsVisibleCount(true);
        if (kind.floatingText)
            AddFloatingText(message.view->PositionFloatingText(), Text::Format(kind.floatingText, count));
    }

    void OnEndHideAnimation(Ref<ResourceMessageView> view)
    {
        // The handler is attached in Open, together with the entry, and removed with it below, so
        // the search finds the entry of this view.
        const auto message = std::ranges::find(_messages, view, &Message::view);
        // An attention message is removed even during a transition; the other kinds stay, with
        // their count, until the animation ends again.
        if (message->kind != attention.view && view->IsTransition())
            return; // another report has come at the last moment
        view->OnEndHideAnimation.Remove(this, &ResourceMessagesViewController::OnEndHideAnimation);
        // From here on a new report about the same item opens a new message. The parameter is a
        // reference of its own, so the view can still be hidden after its entry is erased.
        _messages.erase(message);
        _viewsSystem->Hide(view);
    }

    void AddFloatingText(const Vector3& position, const std::string& text)
    {
        const auto view = _viewsSystem->Show<MessagesFloatingTextView>(
            ViewConfigID::MessagesFloatingText, View()->ContainerFloatings());
        view->SetPosition(position);
        view->SetAlpha(1);
        view->SetText(text);
        // The starting point is stored, so the text moves from where the message was at the merge
        // and doesn't follow it afterwards.
        _floatingTexts.push_back({view, position, FLOATING_TEXT_DURATION});
    }

    void UpdateFloatingTexts()
    {
        for (FloatingText& text : _floatingTexts)
        {
            if (!text.view)
                continue;
            text.lifeTimeRemaining -= Time::DeltaTime();
            // Runs from 0 up to the duration: with 0.75 seconds remaining it is 0.25. The last
            // frame can go past the end, and the clamps keep the curve results between 0 and 1.
            const float time = FLOATING_TEXT_DURATION - text.lifeTimeRemaining;
            text.view->SetPosition(
                text.from + floatingWay * std::clamp(text.view->MoveCurve().Evaluate(time), 0.0f, 1.0f));
            text.view->SetAlpha(std::clamp(text.view->AlphaCurve().Evaluate(time), 0.0f, 1.0f));
            // An empty view marks the entry as finished. It is erased only after the loop, because
            // erasing inside would invalidate the iterators of the loop.
            if (text.lifeTimeRemaining <= 0)
                _viewsSystem->Hide(std::exchange(text.view, nullptr));
        }
        std::erase_if(_floatingTexts, [](const FloatingText& text) { return !text.view; });
    }

    Injected<Models::ActionsLogModel> _actionsLogModel;
    Injected<Models::PlayerStatusViewModel> _playerStatusModel;
    Injected<ViewsSystem> _viewsSystem;

    std::vector<Message> _messages;
    std::vector<FloatingText> _floatingTexts;
};
REGISTER_TYPE(ResourceMessagesViewController)
} // namespace Game::Views
