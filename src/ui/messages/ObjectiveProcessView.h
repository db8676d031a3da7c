#pragma once

#include "ui/messages/NotificationViews.h"

class Image;
class Label;
class Slider;
class Tween;

namespace Game::Views
{
// A card that tells what to do, and the progress: an icon, a text, a number and a bar.
class ObjectiveProcessView : public NotificationView
{
public:
    void SetObjecvtiveIcon(std::string_view sprite);
    void SetDescriptionText(std::string_view text);
    void SetTimeText(std::string_view text);
    void SetSliderValue(float value); // the slider glides to the value
    void PlayComplete();
    void PlayHidden();
    void Describe(Fields& fields) override;

protected:
    static void SetShown(const Ref<Component>& part, bool isShown); // ignores none, for panels without this part
    const Ref<Label>& TimeText() const { return _timeText; }
    const Ref<class Slider>& Slider() const { return _slider; }
    const Ref<Image>& AmountImage() const { return _amountImage; }

private:
    float SliderValue() const;
    void ShowSliderValue(float value);

    Ref<Image> _objectiveIcon;
    Ref<Label> _descriptionText;
    Ref<Label> _timeText;
    Ref<class Slider> _slider;
    Ref<Image> _amountImage; // shows the same as the slider
    float fillAnimationDurtion = 0.3f;
    Ref<Tween> fillTween;
};
} // namespace Game::Views
