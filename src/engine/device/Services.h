#pragma once

#include "engine/Application.h"

class AdvertNetwork;
class AnalyticsA;
class AnalyticsB;
class Notifications;
class Store;
class UserReports;

// The outside services a phone offers the game. Stand-ins within the program play them all (see ServiceStandIns);
// a port to a device puts its own in their place.
class Services : public System
{
public:
    static Services& Current() { return Application::Current().Get<Services>(); }
    Services();

    Ref<AdvertNetwork> advertsA;
    Ref<AdvertNetwork> advertsB;
    Ref<Store> store;
    Ref<AnalyticsA> analyticsA;
    Ref<AnalyticsB> analyticsB;
    Ref<Notifications> notifications;
    Ref<UserReports> userReports;
};
