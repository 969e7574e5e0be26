// A message with nothing to decide: its title and its text by number, and a button that closes it.
#pragma once

#include "shell/GameApplication.h"

inline Task<> ShowNotice(int titleId, int contentId, Action0 closed = {}) {
    constexpr int kConfirm = 9903;
    return GameApplication::Instance()->OpenMessageText1Pop(Text(contentId), Text(titleId), Text(kConfirm),
                                                            false, std::move(closed));
}
