/*
 * Carries the objective that a view controller is to show; the constructor takes the reference by
 * value and moves it in.
 */
#pragma once

#include "ui/views/ViewBase.h"

namespace Game::Objectives
{
class ObjectiveModel;
}

namespace Game::Views
{
class ObjectiveProcessViewControllerData : public IDataViewController
{
public:
    explicit ObjectiveProcessViewControllerData(Ref<Objectives::ObjectiveModel> objective)
        : ObjectiveModel(std::move(objective))
    {
    }
    Ref<Objectives::ObjectiveModel> ObjectiveModel; // that is shown
};
} // namespace Game::Views
