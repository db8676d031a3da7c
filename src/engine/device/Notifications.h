#pragma once

#include "engine/object/Object.h"
#include "engine/text/DateTime.h"

// A message that the device shows at its time, whether the game runs or not.
struct LocalNotification
{
    int id = 0;
    std::string channel;
    std::string title;
    std::string text;
    std::string smallIcon;
    std::string largeIcon;
    DateTime time; // local
};

class Notifications : public Object
{
public:
    virtual void RegisterChannel(
        const std::string& id, const std::string& name, const std::string& description, int importance) = 0;
    virtual void Send(const LocalNotification& notification) = 0; // replaces one of the same id
    virtual void Cancel(int id) = 0;
    virtual std::optional<int> LaunchId() const = 0; // the notification by which the player opened the game
};
