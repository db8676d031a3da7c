/*
 * Registers the model of the tutorial's dark screen at Order::Model.
 */
#include "story/tutorial/TutorialSimpleDarkViewModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(TutorialSimpleDarkViewModel, Order::Model)
} // namespace Game::Models
