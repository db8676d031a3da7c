/*
 * Points each service reference at the matching member of the ServiceStandIns system, which
 * Application must be able to supply at that moment.
 */
#include "engine/device/Services.h"

#include "engine/device/ServiceStandIns.h"

Services::Services()
{
    ServiceStandIns& standIns = ServiceStandIns::Current();
    advertsA = standIns.advertsA;
    advertsB = standIns.advertsB;
    store = standIns.store;
    analyticsA = standIns.analyticsA;
    analyticsB = standIns.analyticsB;
    notifications = standIns.notifications;
    userReports = standIns.userReports;
}
