// The usual small messages, their titles by number.
#pragma once

#include "shell/GameApplication.h"

inline constexpr int kConfirmText = 9903;

// Nothing to decide: a button closes it.
inline Task<> ShowNotice(int titleId, std::string content, Action0 closed = {}) {
    return GameApplication::Instance()->OpenMessageText1Pop(std::move(content), Text(titleId),
                                                            Text(kConfirmText), false, std::move(closed));
}
inline Task<> ShowNotice(int titleId, int contentId, Action0 closed = {}) {
    return ShowNotice(titleId, Text(contentId), std::move(closed));
}

// A question: whoever doesn't confirm closes it.
inline Task<> AskToConfirm(int titleId, std::string question, Action0 confirmed) {
    return GameApplication::Instance()->OpenMessageText1Pop(std::move(question), Text(titleId),
                                                            Text(kConfirmText), true, std::move(confirmed));
}
