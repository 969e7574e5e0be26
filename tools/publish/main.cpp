// Publishes a build: what comes with the program, and what the web side serves, its catalog signed.
//     publish <data.db> <output folder> <packages folder> <keys folder>
// Each folder in the packages folder, which may be missing, is a package that clients download by its name
// (RemoteCatalog.h).
// The output holds "shipped" and "web", and may be handed out as it is. The keys are made when their folder
// has none: whoever has the secret one can pass off anything as the game's, so keep it to yourself.
#include <cstdio>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "framework/data/GameDataController.h"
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
    ReplaceFile(folder + "/signing-key.xml", secretXml, {.isPrivate = true});
    ReplaceFile(folder + "/public-key.xml", openXml);
    return {secretXml, openXml};
}

static Bytes Sign(const std::string& document, const Keys& keys) {
    return Signature::Signature_SHA256(ZVSHA256::GetSHA256Hash_String(document), keys.secret, kKeyBits);
}

// Files are published under their digests, so that old and new packages can lie side by side.
static void PublishPackages(const std::filesystem::path& source, const std::string& web, const Keys& keys) {
    nlohmann::ordered_json packages = nlohmann::json::object();
    std::error_code missing;
    for (const auto& package : std::filesystem::directory_iterator(source, missing)) {
        auto& files = packages[package.path().filename().string()] = nlohmann::json::array();
        for (const auto& file : std::filesystem::recursive_directory_iterator(package)) {
            if (!file.is_regular_file()) continue;
            Bytes data = IO::ZVFile(file.path().parent_path(), file.path().filename()).ReadAllBytes();
            std::string digest = ZVSHA256::GetSHA256HashString_Byte(data);
            files.push_back({{"name", std::filesystem::relative(file, package).string()},
                             {"sha256", digest},
                             {"size", data.size()}});
            ReplaceFile(web + "/" + digest, TextOf(data));
        }
    }
    ReplaceFile(web + "/packages.json", packages.dump(1));
    ReplaceFile(web + "/packages.sig", TextOf(Sign(packages.dump(1), keys)));
}

int main(int argc, char** argv) {
    if (argc != 5)
        return std::fputs("publish <data.db> <output folder> <packages folder> <keys folder>\n", stderr), 2;
    std::string version = kProgramVersion, folder = argv[2], web = folder + "/web/" + version + "/GameData",
                shipped = folder + "/shipped";
    try {
        Keys keys = ReadOrMakeKeys(argv[4]);
        std::filesystem::path source = std::filesystem::absolute(argv[1]);
        Bytes database = IO::ZVFile(source.parent_path(), source.filename()).ReadAllBytes();
        if (database.empty()) throw std::runtime_error(source.string() + " is empty");
        std::string digest = ZVMD5::GetMd5HashString_Byte(database);
        // The address is relative to the catalog's own.
        Data::Models::CatalogJsonModel catalog(version);
        catalog.AddFile("Database", "data.db", digest, "data.db");
        std::string json = catalog.ToJson();
        nlohmann::ordered_json app = {{"m_MinProgramVersionNumber", version}};

        ReplaceFile(web + "/data.db", TextOf(database));
        ReplaceFile(web + "/CatalogData.json", json);
        ReplaceFile(web + "/CatalogData.sig", TextOf(Sign(json, keys)));
        ReplaceFile(web + "/app.json", app.dump(1));
        ReplaceFile(folder + "/web/Announcemen/" + version + "/announcemen.json", AnnouncementDocument());
        std::filesystem::copy(
            "content/server/policies", folder + "/web/policies",
            std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
        ReplaceFile(shipped + "/data.db", TextOf(database));
        ReplaceFile(shipped + "/CatalogData_PubilcKey.xml", keys.open);
        PublishPackages(argv[3], folder + "/web/" + version + "/Packages", keys);
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "publish: %s\n", e.what());
        return 1;
    }
}
