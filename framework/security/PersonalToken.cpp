/*
 * Makes a token by hashing a stored secret together with a name's digest. Each call fetches the
 * secret from two files, repairs whichever is missing or damaged, and draws a new one only if
 * neither is usable.
 */
#include "framework/security/PersonalToken.h"

#include <unistd.h>

#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "framework/security/Digests.h"

namespace Zavel::Security {

// What the secret's file holds: it, and a digest against damage.
static std::string Sealed(const std::string& secret) {
    return secret + " " + std::to_string(DigestOf(secret));
}

static std::string DrawSecret() {
    Bytes secret(32);
    if (getentropy(secret.data(), secret.size()) != 0) throw IOException("the system has no random numbers");
    return ToHex(secret);
}

static std::string Read(const std::string& path) {
    try {
        return ReadIfThere(path).value_or("");
    } catch (const StorageException&) {
        // Passed on, because an empty answer for both files would make Secret() draw a new secret
        // and write it over them.
        throw;
    } catch (const IOException& e) {  // a bad sector
        LogError(e.what());
        return "";
    }
}

// Linked accounts are lost without it, so it is there twice.
static std::string Secret() {
    const std::string path = OwnFolder() + "/identity-secret", copy = OldNameOf(path);
    std::string secret, file = Read(path), other = Read(copy);
    // The main file wins over the copy. An empty text never matches, since Sealed() adds a space
    // and a digest even to an empty secret.
    for (const std::string& text : {file, other})
        if (std::string found = text.substr(0, text.find(' ')); secret.empty() && text == Sealed(found))
            secret = found;
    if (secret.empty()) secret = DrawSecret();
    KeepPrivate(OwnFolder());
    for (const auto& [place, text] : {std::pair(copy, other), std::pair(path, file)})
        if (text != Sealed(secret)) ReplaceFile(place, Sealed(secret), {.isPrivate = true});
    return secret;
}

std::string PersonalToken::Of(const std::string& name) {
    return OfDigest(ZVSHA256::GetSHA256HashString_String(name));
}
std::string PersonalToken::OfDigest(const std::string& name) {
    // The digest's letters count as text, so it must be lower-case to give the same token as Of().
    return ZVSHA256::GetSHA256HashString_String(Secret() + name);
}

}  // namespace Zavel::Security
