/*
 * Runs KivoGameDataController against a local web server with a signed catalog and checks which
 * database it opens, what it downloads and what it refuses. Each database carries one
 * distinguishing value, which Version reads back through the controller. InitializeAsync has to
 * come first, as it loads the publisher's key and takes over the shipped database; after it the
 * local or the remote database can be opened. Between these calls the tests alter files in the
 * folder or set a fault on the server.
 */
#include <filesystem>
#include <fstream>

#include "data/KivoGameDataController.h"
#include "engine/content/ReadFile.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "framework/security/AsymmetricEncryption.h"
#include "framework/security/Digests.h"
#include "framework/security/Signature.h"
#include "server/WebServer.h"
#include "tests/server/ServerFixture.h"

using namespace Zavel;
using namespace Zavel::Data;

namespace {

// A publisher with a key pair, a web server with its catalog, and an installed client.
class GameData : public testing::Test {
protected:
    GameData() {
        std::filesystem::remove_all(folder);
        SetErrorSink([](const std::string&) {});
        SetPersistentFolder(folder + "/persistent");
        SetShippedFolder(folder + "/shipped");
        ReplaceFile(folder + "/shipped/CatalogData_PubilcKey.xml", keys.first);
        MakeDatabase("shipped/data.db", "shipped");
        MakeDatabase("web/new.db", "newer");
        // The catalog names the digest of new.db, so the database has to be complete before this.
        Publish(Security::ZVMD5::GetMd5HashString_String(ReadFile(folder + "/web/new.db")));
        KivoGameDataController::ContentAddress = server.Url("/");
        Start();
    }
    ~GameData() override {
        Loop::Clear();
        SetErrorSink({});
        std::filesystem::remove_all(folder);
    }

    // Puts a new controller on a new host. Called again after Loop::Clear it plays the next start
    // of the program, with the persistent folder as the last one left it.
    void Start() {
        auto& host = SceneObject::Create("host").Add<ZVBehaviour>();
        data = host.AddController<KivoGameDataController>(Ref(host));
    }
    void MakeDatabase(const std::string& file, const std::string& version) {
        // Empties what may be there already: SQLite takes an empty file for a new database, while
        // CREATE TABLE would fail on the old one.
        ReplaceFile(folder + "/" + file, {});
        ZVSqlite sql(folder + "/" + file);
        sql.Open();
        sql.ExecuteReader("CREATE TABLE clientrparameter (Key TEXT, Value TEXT)", {});
        sql.Insert("clientrparameter", {"Key", "Value"}, {"ReleasesHost", version});
    }
    // Writes catalog and signature together, as the signature covers the exact text of the
    // catalog. It is made with the second key of the pair; the first is the one shipped to the
    // client.
    void Publish(const std::string& md5) {
        Models::CatalogJsonModel files("1");
        files.AddFile("Database", "new.db", md5, server.Url("/new.db"));
        std::string catalog = files.ToJson();
        ReplaceFile(folder + "/web/1.0.0/GameData/CatalogData.json", catalog);
        ReplaceFile(folder + "/web/1.0.0/GameData/CatalogData.sig",
                    TextOf(Security::Signature::Signature_SHA256(
                        Security::ZVSHA256::GetSHA256Hash_String(catalog), keys.second, 2048)));
    }
    std::string Version() { return data->ServerHost(); }  // every database here names another
    // What the loading page does when the player agrees: the failure's message, or "".
    std::string Download() {
        // A failure is kept in the handle and not thrown, so the test can wait for the end and
        // then compare the message.
        auto handle = data->DownloadDependenciesAsync();
        Until([&] { return handle.IsDone(); });
        return handle.OperationException() ? MessageOf(handle.OperationException()) : "";
    }

    // Static, so one pair is made for all tests of the fixture.
    static inline const auto keys = Security::AsymmetricEncryption::CreatEncryptionKeyXmlString(2048);
    // Has to stand before remote and server: members are initialised in the order of their
    // declaration, and both are built from it.
    std::string folder = testing::TempDir() + "game_data",
                remote = folder + "/persistent/GameData/remotedata.db";
    WebServer server{folder + "/web", 0};
    Ref<KivoGameDataController> data;
};

}  // namespace

TEST_F(GameData, OpensTheShippedTablesAndThenTheNewest) {
    EXPECT_THROW(Version(), NullReferenceException);
    Await(data->InitializeAsync());
    Await(data->InitializeLocalDatabaseAsync());
    EXPECT_EQ(Version(), "shipped");

    EXPECT_EQ(Await(data->GetDownloadSizeAsync()),
              int64_t(std::filesystem::file_size(folder + "/web/new.db")));
    data->Close();
    // No download was asked for before, so this call has to fetch the file itself.
    Await(data->InitializeRemoteDatabaseAsync());
    EXPECT_EQ(Version(), "newer");

    // The next start finds it there.
    Loop::Clear();
    Start();
    Await(data->InitializeAsync());
    EXPECT_EQ(Await(data->GetDownloadSizeAsync()), 0);
    Await(data->InitializeRemoteDatabaseAsync());
    EXPECT_EQ(Version(), "newer");
    EXPECT_EQ(server.Requests("/new.db"), 3) << "two for the size, one for the file, none at the next start";
}

TEST_F(GameData, TakesOverANewShippedDatabaseOnly) {
    Await(data->InitializeAsync());
    auto local = folder + "/persistent/GameData/localdata.db";
    // An unchanged time of writing shows that the second InitializeAsync left the copy alone.
    auto written = std::filesystem::last_write_time(local);
    Await(data->InitializeAsync());
    EXPECT_EQ(std::filesystem::last_write_time(local), written);
    MakeDatabase("shipped/data.db", "next release");
    Await(data->InitializeAsync());
    Await(data->InitializeLocalDatabaseAsync());
    EXPECT_EQ(Version(), "next release");
}

// A damaged one, or an older version's, would otherwise be played with.
TEST_F(GameData, OpensNoOtherThanTheCatalogsWhateverSizeTheServerTells) {
    Await(data->InitializeAsync());
    for (const char* length : {"", "0"}) {
        // A valid database lies where the download belongs, so it could be opened and would answer
        // "older". Only its digest tells that it isn't the catalog's.
        MakeDatabase("persistent/GameData/remotedata.db", "older");
        server.SetFault({.path = "/new.db", .length = length});
        Await(data->InitializeRemoteDatabaseAsync());
        EXPECT_EQ(Version(), "newer") << length;
        // Lets go of the file, which the next round writes anew.
        data->Close();
    }
}

TEST_F(GameData, KeepsTheOldFileWhenADownloadIsSpoilt) {
    Await(data->InitializeAsync());
    ReplaceFile(remote, "old");
    server.SetFault({.path = "/new.db", .breakOff = true});
    EXPECT_NE(Download(), "");
    EXPECT_EQ(ReadFile(remote), "old");

    // This digest has the right length but isn't that of new.db. The comparison has to come before
    // the old file is replaced.
    Publish(std::string(32, '0'));
    EXPECT_THAT(Download(), testing::HasSubstr("not the one that the catalog names"));
    EXPECT_EQ(ReadFile(remote), "old");
}

TEST_F(GameData, TrustsOnlyThePublishersCatalog) {
    EXPECT_THAT([&] { Await(data->GetDownloadSizeAsync()); },
                testing::Throws<ArgumentNullException>(
                    testing::Property(&ArgumentException::Parameter, "keyXmlString")))
        << "before the key was loaded";
    Await(data->InitializeAsync());
    std::string catalog = ReadFile(folder + "/web/1.0.0/GameData/CatalogData.json");
    // One space more leaves the JSON valid but changes its hash, so the signature no longer fits.
    ReplaceFile(folder + "/web/1.0.0/GameData/CatalogData.json", catalog + " ");
    EXPECT_EQ(Download(), "數位簽章錯誤");
    EXPECT_THROW(Await(data->GetDownloadSizeAsync()), ArgumentException);
    // The catalog is refused before anything it names is asked for.
    EXPECT_EQ(server.Requests("/new.db"), 0);
    auto unnumbered = Models::CatalogJsonModel::Parse(
        R"({"m_Files": {"Database": {"m_FileName": "new.db", "m_FileMD5": "0a", "m_URL": "new.db"}}})");
    EXPECT_EQ(unnumbered.m_Files.at("Database").m_FileMD5, "0a") << "its number is for people";
}

TEST_F(GameData, ADownloadOutlivesItsHost) {
    Await(data->InitializeAsync());
    // The delay keeps the download under way while Loop::Clear takes its host away; the handle
    // still has to finish and the file to arrive whole.
    server.SetFault({.path = "/new.db", .delay = 50});
    auto handle = data->DownloadDependenciesAsync();
    Loop::Clear();
    Until([&] { return handle.IsDone(); });
    EXPECT_EQ(ReadFile(remote), ReadFile(folder + "/web/new.db"));
}
