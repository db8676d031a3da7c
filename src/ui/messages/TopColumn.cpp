/*
 * Reports a notice if the notification container has a current one or if at least one of the four
 * listed views is shown; the views are only asked when the container has none.
 */
#include "ui/messages/TopColumn.h"

#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "ui/messages/NotificationContainerViewModel.h"
#include "ui/views/ViewsSystem.h"

bool Game::Views::IsNoticeBelowTask()
{
    using enum ViewConfigID;
    const auto views = ViewsSystem::Instance();
    return Core::Model<Models::NotificationContainerViewModel>()->IsHasCurrent() ||
           std::ranges::any_of(
               std::array{HouseAttackedInfo, ShelterHealthBar, ShelterAttackModeConfig, ObjectiveAttackProcess},
               [&](ViewConfigID id) { return views->IsShow(id); });
}
