// Delivers the database of the game's tables. The one that comes with the program opens first, so that
// start-up has its texts; then the game's web server names a newer one in a signed catalog, which is
// downloaded when the player agrees. Both are kept in the folder "GameData" among the persistent files.
//
//     co_await data.InitializeAsync();
//     co_await data.InitializeLocalDatabaseAsync();     // Sql() serves the shipped tables
//     if (co_await data.GetDownloadSizeAsync() > 0) ... // DownloadDependenciesAsync, behind a loading bar
//     data.Close();
//     co_await data.InitializeRemoteDatabaseAsync();    // Sql() serves the newest tables
#pragma once

#include <optional>

#include "framework/ServiceHost.h"
#include "framework/data/ZVSqlite.h"
#include "framework/io/ZVFile.h"
#include "framework/web/ZVWebRequest.h"

namespace Zavel::Data {

namespace Models {

// The document in which the web server publishes files; its members are those of the JSON text.
struct CatalogJsonModel {
    struct FileModel {
        std::string m_FileName, m_FileMD5, m_URL;
    };
    std::string m_VersionNumber;
    std::map<std::string, FileModel> m_Files;  // by the kind of file, such as "Database"

    CatalogJsonModel() = default;
    explicit CatalogJsonModel(std::string versionNumber) : m_VersionNumber(std::move(versionNumber)) {}
    // Raises ArgumentException when there is one of that kind.
    void AddFile(const std::string& fileType, std::string fileName, std::string fileMD5, std::string url);

    static CatalogJsonModel Parse(std::string_view json);
    std::string ToJson() const;
};

}  // namespace Models

class GameDataController : public ControllerBase {
public:
    // `fileName` is the shipped database's.
    GameDataController(Ref<ZVBehaviour> zvBehaviour, std::string catalogDataJsonUrl,
                       std::string catalogDataSigUrl, std::string fileName);

    // Brings the local copy of the shipped database up to date and loads the key that catalogs are checked
    // with.
    Task<> InitializeAsync();
    Task<> InitializeLocalDatabaseAsync();
    // In bytes; 0 only when the downloaded database is the catalog's.
    Task<int64_t> GetDownloadSizeAsync();
    // Replaces the downloaded database once the new one has arrived whole.
    Net::AsyncWebOperationHandle<Bytes> DownloadDependenciesAsync();
    // Downloads when needed. Close the database in use first.
    Task<> InitializeRemoteDatabaseAsync();
    void Close();

    // None before the first database was opened.
    ZVSqlite* Sql() const { return _sql.get(); }

protected:
    void Initialize() override;

private:
    // What the catalog says of the database; raises ArgumentException when the signature isn't the
    // publisher's.
    Task<Models::CatalogJsonModel::FileModel> FindDatabaseAsync();
    Task<> OpenAsync(const IO::ZVFile& file);

    std::string m_CatalogDataJsonUrl, m_CatalogDataSigUrl, m_FileName;
    std::unique_ptr<ZVSqlite> _sql;
    std::optional<IO::ZVFile> _sqlLocalFile, _sqlRemoteFile;
    std::string _pubilcKey;
};

}  // namespace Zavel::Data
