// Publishes a build: what comes with the program, and what the web side serves, its catalog signed.
//     publish <data.db> <program version> <output folder>
// The output holds "shipped" and "web". The signing key stays beside them and never goes into either.
#include <cstdio>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/platform/Files.h"
#include "framework/io/ZVFile.h"
#include "framework/security/AsymmetricEncryption.h"
#include "framework/security/Digests.h"
#include "framework/security/Signature.h"
#include "server/Announcements.h"

using namespace Zavel;
using namespace Zavel::Security;

static constexpr int kKeyBits = 2048;

struct Keys {
    std::string secret, open;
};

static Keys ReadOrMakeKeys(const std::string& folder) {
    if (std::filesystem::exists(folder + "/signing-key.xml"))
        return {IO::ZVFile(folder, "signing-key.xml").ReadAllText(),
                IO::ZVFile(folder, "public-key.xml").ReadAllText()};
    auto [openXml, secretXml] = AsymmetricEncryption::CreatEncryptionKeyXmlString(kKeyBits);
    ReplaceFile(folder + "/signing-key.xml", secretXml, true);
    ReplaceFile(folder + "/public-key.xml", openXml);
    return {secretXml, openXml};
}

int main(int argc, char** argv) {
    if (argc != 4) return std::fputs("publish <data.db> <program version> <output folder>\n", stderr), 2;
    std::string version = argv[2], folder = argv[3], web = folder + "/web/" + version + "/GameData",
                shipped = folder + "/shipped";
    try {
        Keys keys = ReadOrMakeKeys(folder);
        std::filesystem::path source = std::filesystem::absolute(argv[1]);
        Bytes database = IO::ZVFile(source.parent_path(), source.filename()).ReadAllBytes();
        if (database.empty()) throw std::runtime_error(source.string() + " is empty");
        std::string digest = ZVMD5::GetMd5HashString_Byte(database);
        // The address is relative to the catalog's own.
        nlohmann::ordered_json catalog = {
            {"m_VersionNumber", version},
            {"m_Files",
             {{"Database", {{"m_FileName", "data.db"}, {"m_FileMD5", digest}, {"m_URL", "data.db"}}}}}};
        std::string json = catalog.dump(1);
        Bytes signature =
            Signature::Signature_SHA256(ZVSHA256::GetSHA256Hash_String(json), keys.secret, kKeyBits);
        nlohmann::ordered_json app = {{"m_MinProgramVersionNumber", version}};

        auto text = [](const Bytes& bytes) {
            return std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size());
        };
        ReplaceFile(web + "/data.db", text(database));
        ReplaceFile(web + "/CatalogData.json", json);
        ReplaceFile(web + "/CatalogData.sig", text(signature));
        ReplaceFile(web + "/app.json", app.dump(1));
        ReplaceFile(folder + "/web/Announcemen/" + version + "/announcemen.json", AnnouncementDocument());
        ReplaceFile(shipped + "/data.db", text(database));
        ReplaceFile(shipped + "/CatalogData_PubilcKey.xml", keys.open);
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "publish: %s\n", e.what());
        return 1;
    }
}
