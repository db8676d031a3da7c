#pragma once

#include "engine/Application.h"

class AdvertNetwork;
class AnalyticsA;
class AnalyticsB;
class Notifications;
class Store;
class UserReports;

// The outside services that a phone offers the game. Stand-ins within the program play them all (see ServiceStandIns);
// a port to a device replaces them by its own.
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
