/*
 * Checks which files a client accepts from a web server and what it keeps from one start to the
 * next. Publish stores each file under its SHA-256 digest, next to a list of names, digests and
 * sizes and a signature of that list. The catalog gets the other key of the pair and checks what
 * it downloads against both. Calling Open again acts as the client's next start, because its
 * folder stays.
 */
#include <filesystem>

#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "framework/content/RemoteCatalog.h"
#include "framework/security/AsymmetricEncryption.h"
#include "framework/security/Digests.h"
#include "framework/security/Signature.h"
#include "server/WebServer.h"
#include "tests/server/ServerFixture.h"

using namespace Zavel;
using Security::ZVSHA256;

namespace {

// A publisher, its web server, and a client that keeps what it downloads.
class Packages : public testing::Test {
protected:
    Packages() {
        // An earlier run that broke off may have left files that would count as already
        // downloaded.
        std::filesystem::remove_all(folder);
        SetErrorSink([](const std::string&) {});
        Publish({{"stories/One.txt", "first story"}, {"Two.txt", "second"}});
        Open();
    }
    ~Packages() override {
        Content::Clear();
        Loop::Clear();
        SetErrorSink({});
        std::filesystem::remove_all(folder);
    }
    void Open() {
        Content::Clear();
        Content::AddCatalog(std::make_unique<RemoteCatalog>(server.Url(), folder + "/client", keys.first));
    }
    // Replaces the list and its signature but leaves older files on the server. What a package
    // holds is decided by the list alone.
    void Publish(const std::vector<std::pair<std::string, std::string>>& files) {
        std::string list;
        for (const auto& [name, text] : files) {
            std::string digest = ZVSHA256::GetSHA256HashString_String(text);
            list += std::string(list.empty() ? "" : ",") + R"({"name": ")" + name + R"(", "sha256": ")" +
                    digest + R"(", "size": )" + std::to_string(text.size()) + "}";
            ReplaceFile(folder + "/web/" + digest, text);
        }
        list = "{\"Extras\": [" + list + "]}";
        ReplaceFile(folder + "/web/packages.json", list);
        // The signature covers the hash of the exact text written above, so any later change to
        // the list makes it invalid.
        ReplaceFile(folder + "/web/packages.sig",
                    TextOf(Security::Signature::Signature_SHA256(ZVSHA256::GetSHA256Hash_String(list),
                                                                 keys.second, 2048)));
    }
    // "ok", or why it failed.
    static std::string Fetch(const std::string& label) {
        auto download = Content::StartDownload(label).front();
        // A failed download need not become done, so both ends are waited for.
        Until([&] { return download->done || download->failure; });
        EXPECT_TRUE(download->failure || download->received == download->total);
        return download->failure ? MessageOf(download->failure) : "ok";
    }
    static std::string Text(const std::string& key) {
        if (Content::Locate(key, typeid(TextAsset)).empty()) return "unknown";
        return Content::Get<TextAsset>(key)->text;
    }

    static inline const auto keys = Security::AsymmetricEncryption::CreatEncryptionKeyXmlString(2048);
    // Has to stay before server, whose initializer uses it.
    std::string folder = testing::TempDir() + "packages";
    WebServer server{folder + "/web", 0};
};

}  // namespace

TEST_F(Packages, AreFoundOnceTheirLabelIsDownloaded) {
    EXPECT_EQ(Text("One"), "unknown");
    // "first story" has 11 bytes and "second" has 6, together 17. An unknown label costs 0 and
    // isn't an error.
    EXPECT_EQ(Await(Content::DownloadSize("Extras")), 17);
    EXPECT_EQ(Await(Content::DownloadSize("Nothing")), 0);
    EXPECT_EQ(Fetch("Extras"), "ok");
    EXPECT_EQ(Text("One"), "first story");
    EXPECT_EQ(Content::Locate("Extras", typeid(TextAsset)).size(), 2u) << "all of the label";

    // A newer package: only what changed is fetched, and what it drops goes.
    Publish({{"stories/One.txt", "FIRST story"}});
    Open();
    EXPECT_EQ(Text("Two"), "second") << "still there at the next start";
    // Only the changed file counts, 11 bytes. Two.txt is no longer listed and goes once the new
    // package has been fetched.
    EXPECT_EQ(Await(Content::DownloadSize("Extras")), 11);
    EXPECT_EQ(Fetch("Extras"), "ok");
    EXPECT_EQ(Await(Content::DownloadSize("Extras")), 0);
    EXPECT_EQ(Text("Two"), "unknown");
}

TEST_F(Packages, NothingIsKeptThatTheSignedListDoesNotName) {
    std::string digest = ZVSHA256::GetSHA256HashString_String("second");
    // The file keeps the name that the list expects, but its content no longer has that digest.
    ReplaceFile(folder + "/web/" + digest, "forged");
    EXPECT_EQ(Fetch("Extras"), "the downloaded Two.txt is not the one that the list names");
    // This list is properly signed, and its path is still refused because it leads out of the
    // package's folder.
    Publish({{"../../outside.txt", "x"}});
    EXPECT_EQ(Fetch("Extras"), "a package can't hold a file \"../../outside.txt\"");
    // The list changes while the old signature stays.
    ReplaceFile(folder + "/web/packages.json", "{}");
    EXPECT_EQ(Fetch("Extras"), "the list of packages has a wrong signature");
    EXPECT_THROW(Await(Content::DownloadSize("Extras")), ArgumentException);
    // The forged file must not have been left behind by the failed download.
    EXPECT_FALSE(std::filesystem::exists(folder + "/client/Extras/Two.txt"));
}
