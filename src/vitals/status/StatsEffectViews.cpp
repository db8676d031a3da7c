/*
 * Shows a fan of badges for the health, food and water that an item changes. The model's show
 * event reaches the controller, which reads the item's properties into a list, opens the fan view
 * and has it open a badge view for each entry. A badge plays a random clip; when its end event is
 * raised, the fan stops listening, hides the badge and forgets it. The controller keeps one fan at
 * a time, so showing another first hides the previous one.
 */
#include "vitals/status/StatsEffectViews.h"

#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "engine/animation/Animation.h"
#include "engine/Application.h"
#include "engine/math/Math.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "items/definitions/SavableItem.h"
#include "ui/views/ViewsSystem.h"
#include "vitals/status/StatsEffectModel.h"

namespace Game::Views
{
REGISTER_TYPE(AddStatEffectView)
REGISTER_TYPE(AddStatsEffectView)

void AddStatEffectView::SetIcon(std::string_view sprite)
{
    _icon->SetSprite(sprite);
}

void AddStatEffectView::SetText(std::string_view text)
{
    _text->SetText(text);
}

void AddStatEffectView::SetColor(const Color& color)
{
    _icon->SetColor(color);
    _text->SetColor(color);
}

void AddStatEffectView::SetOffset(const Vector3& offset)
{
    GetTransform().SetLocalPosition(offset);
}

void AddStatEffectView::SetAngle(float degrees)
{
    GetTransform().SetLocalRotation(Math::FromEuler(0, 0, degrees));
}

void AddStatEffectView::PlayRandomly()
{
    // Picks one of the animation's own clips at random, so badges shown together need not move
    // alike.
    _animation->Play(Application::Current().GetRandom().Element(_animation->Clips()));
}

void AddStatEffectView::Describe(Fields& fields)
{
    fields("_animation", _animation);
    fields("_icon", _icon);
    fields("_text", _text);
}

void AddStatEffectView::Methods(MethodList& list)
{
    ViewBase::Methods(list);
    // Registered by name because the animation, not C++ code, calls it when the clip ends.
    list("EndPlay", &AddStatEffectView::EndPlay);
}

void AddStatsEffectView::StatData::Describe(Fields& fields)
{
    fields("_icon", Icon);
    fields("_color", Color);
}

void AddStatsEffectView::SetPosition(const Vector3& position)
{
    GetTransform().SetPosition(position);
}

void AddStatsEffectView::StartEffect(const std::vector<StatInfo>& infos)
{
    // Three badges get the places 1, 0 and -1, two get 0.5 and -0.5, so the fan stays centred for
    // odd and even counts.
    float place = static_cast<float>(infos.size()) / 2 - 0.5f; // from the middle; the first badge is on the right
    for (const StatInfo& info : infos)
    {
        const auto view = ViewsSystem::Instance()->Show<AddStatEffectView>(ViewConfigID::AddStatEffect, _container);
        // Each badge gets its own listener, which OnEndPlay takes off again; without it a finished
        // badge would stay in _views.
        view->OnEndPlay.Add(this, &AddStatsEffectView::OnEndPlay);
        const float scatter = Application::Current().GetRandom().Range(-_offsetXRandom, _offsetXRandom);
        // The scatter shifts the badge sideways only; the angle below depends on the place alone.
        view->SetOffset({place * _offsetXBetween + scatter, 0, 0});
        view->SetAngle(place * _angleBetween);
        const StatData& stat = GetStatData(info.ID);
        view->SetIcon(stat.Icon);
        view->SetColor(stat.Color);
        // The three sections are for positive, negative and zero counts: 10 gives "+10", -5 gives
        // "-5" and 0 gives "+0".
        view->SetText(Text::Format("{0:+#;-#;+0}", info.Count));
        view->PlayRandomly();
        _views.push_back(view);
        --place;
    }
}

void AddStatsEffectView::EndEffect()
{
    // EndPlay raises the event whose handler erases the badge from _views. The list shrinks during
    // the loop, so it takes the front each time instead of iterating, and it ends because every
    // pass removes an entry.
    while (!_views.empty())
        _views.front()->EndPlay();
}

void AddStatsEffectView::OnEndPlay(AddStatEffectView& view)
{
    view.OnEndPlay.Remove(this, &AddStatsEffectView::OnEndPlay);
    ViewsSystem::Instance()->Hide(Ref<AddStatEffectView>(view));
    std::erase(_views, Ref(view));
}

void AddStatsEffectView::Describe(Fields& fields)
{
    fields("_statDatas", _statDatas);
    fields("_container", _container);
    fields("_angleBetween", _angleBetween);
    fields("_offsetXBetween", _offsetXBetween);
    fields("_offsetXRandom", _offsetXRandom);
}
} // namespace Game::Views

namespace Game::Controllers
{
using namespace Models;
using Views::AddStatsEffectView;

// Shows the badges that StatsEffectModel asks for.
class StatsEffectController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_statsEffectModel->OnShowStatsEffect, &StatsEffectController::Show);
        Listen(_statsEffectModel->OnHideStatsEffect, &StatsEffectController::Hide);
    }
    // Closes the fan with the controller, so no badges stay behind.
    void Disable() override { Hide(); }

private:
    void Show(const std::shared_ptr<SavableItem>& item, const Vector3& position);
    void Hide();

    Injected<StatsEffectModel> _statsEffectModel;
    Injected<Views::ViewsSystem> _viewsSystem;
    // Empty while no fan is shown.
    Ref<AddStatsEffectView> _view;
};
REGISTER_TYPE(StatsEffectController)

void StatsEffectController::Show(const std::shared_ptr<SavableItem>& item, const Vector3& position)
{
    using enum AddStatsEffectView::StatID;
    std::vector<AddStatsEffectView::StatInfo> infos;
    // The order here is the order of the badges from right to left. A property that the item lacks
    // gets no badge, so an item with only food and water gives two; one that is present with a
    // value of 0 still gets "+0".
    for (const auto& [stat, name] :
         {std::pair(Health, "Health Change"), std::pair(Food, "Hunger Change"), std::pair(Water, "Thirst Change")})
        if (const ItemProperty::Value* const change = item->GetProperty(name))
            infos.push_back({stat, change->Int.Current});
    // Must come before _view is overwritten, or the old fan and its badges could no longer be
    // reached to be hidden.
    Hide();
    _view = _viewsSystem->Show<AddStatsEffectView>(ViewConfigID::AddStatsEffect, _statsEffectModel->ViewContainer());
    if (!_view)
        return;
    _view->SetPosition(position);
    _view->StartEffect(infos);
}

void StatsEffectController::Hide()
{
    if (!_view)
        return;
    // The badges are views of their own, so they are ended before the fan that holds them is
    // hidden.
    _view->EndEffect();
    // The exchange empties _view before the views system is called, so a second Hide finds nothing
    // to do.
    _viewsSystem->Hide(std::exchange(_view, nullptr));
}
} // namespace Game::Controllers
