// What the festivals' games, their lottery and their shop have in common: they are open for a while.
#pragma once

#include "data/tables/Events.h"
#include "net/records/Item.h"
#include "server/GameServer.h"

constexpr int kEventOver = 24100;

// Raises ServerError when the event's window isn't open now.
inline MainActivityDataModel OpenEvent(int id, DateTime MainActivityDataModel::*start,
                                       DateTime MainActivityDataModel::*end) {
    DateTime now = DateTime::Now();
    auto event = SelectMainActivity(id);
    if (!event || now < (*event).*start || now >= (*event).*end) throw ServerError(kEventOver);
    return *event;
}
inline MainActivityDataModel RunningEvent(EventType type) {
    return OpenEvent(type, &MainActivityDataModel::MainStartDay, &MainActivityDataModel::MainEndDay);
}

// Its game can't be entered any more: what was earned in it but not collected comes by mail.
inline bool IsOver(EventType type) {
    auto event = SelectMainActivity(type);
    return event && event->MainEndDay <= DateTime::Now();
}
void MailWhatWasLeft(World& world, Player& player, const std::vector<ZVItemList>& items);

// Which round of an event goes on: the day on which it began.
inline int RoundOf(EventType type) {
    auto event = SelectMainActivity(type);
    return event ? int(event->MainStartDay.Ticks() / TimeSpan::kDay) : 0;
}
