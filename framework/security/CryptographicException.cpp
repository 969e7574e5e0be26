/*
 * Builds the message from OpenSSL's latest error on this thread, then empties that queue so that a
 * later exception can't repeat an old reason.
 */
#include "framework/security/CryptographicException.h"

#include <openssl/err.h>

namespace Zavel::Security {

static std::string WithReason(const std::string& what) {
    const char* reason = ERR_reason_error_string(ERR_peek_last_error());
    ERR_clear_error();
    return reason ? what + ": " + reason : what;
}

CryptographicException::CryptographicException(const std::string& what) : Exception(WithReason(what)) {}

}  // namespace Zavel::Security
