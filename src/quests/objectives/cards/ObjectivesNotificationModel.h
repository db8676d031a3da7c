#pragma once

#include "engine/object/Event.h"
#include "engine/scene/Component.h"

namespace Game::Models
{
// Decides when to show a card for a task: at its first step, half way, and when it is complete. Tasks are identified by
// their ids in ObjectivesModel.
class ObjectivesNotificationModel : public Component
{
public:
    struct Data
    {
        float Progress = 0;     // the last progress reported
        bool IsShowNow = false; // a card is shown or waiting; further progress isn't announced meanwhile
    };

    void Create(std::uint16_t id) { _datas.try_emplace(id); }
    void ChangeProgress(std::uint16_t id, float progress); // throws std::out_of_range for an unknown id
    void Show(std::uint16_t id);
    void Hide(std::uint16_t id);
    void Close(std::uint16_t id); // call it when the task is over
    void ClearDatas() { _datas.clear(); }
    static bool IsCanShow(bool isShow, float progressCurrent, float progressLast);

    Event<std::uint16_t> OnShow;
    Event<std::uint16_t> OnHide;

private:
    std::map<std::uint16_t, Data> _datas;
};
} // namespace Game::Models
