/*
 * Keeps the shipped and the downloaded database as two files and opens one of them at a time.
 * Initialize names the files and InitializeAsync loads the key, so both must have run before a
 * catalog can be checked. The size query and the download both go through FindDatabaseAsync, which
 * fetches the catalog and its signature anew and gives the database's address and MD5. That MD5
 * tells beforehand whether a file is current, and afterwards whether the right data arrived.
 */
#include "framework/data/GameDataController.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/content/ReadFile.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "framework/security/Digests.h"
#include "framework/security/Signature.h"

namespace Zavel::Data {

using FileModel = Models::CatalogJsonModel::FileModel;
using Net::ZVWebRequest;
using Security::ZVMD5;

constexpr int kDocumentTimeout = 5000, kDatabaseTimeout = 400'000;  // milliseconds
constexpr int kCatalogKeyBits = 2048;

void Models::CatalogJsonModel::AddFile(const std::string& fileType, std::string fileName, std::string fileMD5,
                                       std::string url) {
    // try_emplace leaves an entry that is there untouched, so the first file of a kind survives
    // the exception.
    if (!m_Files.try_emplace(fileType, FileModel{std::move(fileName), std::move(fileMD5), std::move(url)})
             .second)
        throw ArgumentException("the catalog has a file \"" + fileType + "\" already");
}

Models::CatalogJsonModel Models::CatalogJsonModel::Parse(std::string_view json) {
    auto document = nlohmann::json::parse(json);
    // A missing version reads as empty text, while a missing "m_Files" or a missing member of a
    // file raises the JSON library's own exception.
    CatalogJsonModel catalog(document.value("m_VersionNumber", ""));
    for (auto& [kind, file] : document.at("m_Files").items())
        catalog.AddFile(kind, file.at("m_FileName"), file.at("m_FileMD5"), file.at("m_URL"));
    return catalog;
}

std::string Models::CatalogJsonModel::ToJson() const {
    // Starts as an object because an empty catalog would otherwise be written as null instead of
    // {}. The ordered type keeps the members in the order given here.
    nlohmann::ordered_json files = nlohmann::json::object();
    for (auto& [kind, file] : m_Files)
        files[kind] = {{"m_FileName", file.m_FileName}, {"m_FileMD5", file.m_FileMD5}, {"m_URL", file.m_URL}};
    return nlohmann::ordered_json{{"m_VersionNumber", m_VersionNumber}, {"m_Files", files}}.dump(1);
}

GameDataController::GameDataController(Ref<ZVBehaviour> zvBehaviour, std::string catalogDataJsonUrl,
                                       std::string catalogDataSigUrl, std::string fileName)
    : ControllerBase(std::move(zvBehaviour)),
      m_CatalogDataJsonUrl(std::move(catalogDataJsonUrl)),
      m_CatalogDataSigUrl(std::move(catalogDataSigUrl)),
      m_FileName(std::move(fileName)) {
    // The parameters have been moved from by now, so the members are tested.
    if (m_CatalogDataJsonUrl.empty()) throw ArgumentNullException("catalogDataJsonUrl");
    if (m_CatalogDataSigUrl.empty()) throw ArgumentNullException("catalogDataSigUrl");
}

void GameDataController::Initialize() {
    std::string folder = PersistentFolder() + "/GameData";
    _sqlLocalFile.emplace(folder, "localdata.db");
    _sqlRemoteFile.emplace(folder, "remotedata.db");
}

Task<> GameDataController::InitializeAsync() {
    std::string shipped = ReadFile(ShippedFolder() + "/" + m_FileName);
    // The copy is written again only when its content differs, as after an update of the program
    // that ships other tables.
    if (_sqlLocalFile->GetMd5() != ZVMD5::GetMd5HashString_String(shipped))
        _sqlLocalFile->WriteAllBytes(BytesOf(shipped));
    _pubilcKey = ReadFile(ShippedFolder() + "/CatalogData_PubilcKey.xml");
    co_return;
}

Task<> GameDataController::InitializeLocalDatabaseAsync() { return OpenAsync(*_sqlLocalFile); }

Task<> GameDataController::OpenAsync(const IO::ZVFile& file) {
    // Destroys the previous ZVSqlite, so a pointer that Sql() gave earlier must not be used after
    // this.
    _sql = std::make_unique<ZVSqlite>(file.FilePath());
    return _sql->OpenAsync();
}

Task<FileModel> GameDataController::FindDatabaseAsync() {
    auto json =
        co_await ZVWebRequest::LoadWebDataAsync<std::string>(m_CatalogDataJsonUrl, kDocumentTimeout).Task();
    auto signature =
        co_await ZVWebRequest::LoadWebDataAsync<Bytes>(m_CatalogDataSigUrl, kDocumentTimeout).Task();
    auto catalog = Models::CatalogJsonModel::Parse(json);
    // The hash is taken of the text as it arrived. One written anew by ToJson could differ in
    // spacing and wouldn't match the signature.
    bool genuine = Security::Signature::VerifySignature_SHA256(Security::ZVSHA256::GetSHA256Hash_String(json),
                                                               signature, _pubilcKey, kCatalogKeyBits);
    auto database = catalog.m_Files.find("Database");
    if (database == catalog.m_Files.end())
        throw KeyNotFoundException("the catalog has no entry \"Database\"");
    // The message says that the digital signature is wrong. Throwing here keeps the address and
    // MD5 of such a catalog from both callers.
    if (!genuine) throw ArgumentException("數位簽章錯誤");
    // A copy, whose address can be completed below. With the catalog at "a/b/catalog.json",
    // "db/new.db" becomes "a/b/db/new.db". If the catalog's address has no slash, rfind gives
    // npos, npos + 1 wraps to 0, and nothing is put in front.
    FileModel file = database->second;
    // An address without a host is one beside the catalog.
    if (file.m_URL.find("://") == std::string::npos)
        file.m_URL = m_CatalogDataJsonUrl.substr(0, m_CatalogDataJsonUrl.rfind('/') + 1) + file.m_URL;
    co_return file;
}

Task<int64_t> GameDataController::GetDownloadSizeAsync() {
    FileModel database = co_await FindDatabaseAsync();
    if (_sqlRemoteFile->GetMd5() == database.m_FileMD5) co_return 0;
    // A new installation already has what it came with.
    if (_sqlLocalFile->GetMd5() == database.m_FileMD5) {
        // This query may thus write a file. The next call then ends at the comparison above.
        _sqlRemoteFile->WriteAllBytes(_sqlLocalFile->ReadAllBytes());
        co_return 0;
    }
    int64_t size = co_await ZVWebRequest::GetDownloadSizeAsync(database.m_URL, kDocumentTimeout).Task();
    // Where the server tells none, it is about as large as the one that came with the program.
    co_return size > 0 ? size : int64_t(std::filesystem::file_size(_sqlLocalFile->FilePath()));
}

Net::AsyncWebOperationHandle<Bytes> GameDataController::DownloadDependenciesAsync() {
    auto operation = std::make_shared<Net::AsyncWebOperationHandleBase<Bytes>>();
    // Shared by the two actions below: address fills it in, and store compares the data with it,
    // so address has to finish first.
    auto digest = std::make_shared<std::string>();
    // A download may outlast the controller's host.
    Keep<GameDataController> self(*this);
    auto address = [self, digest] {
        return Start([self, digest]() -> Task<std::string> {
            // The catalog is read again here, so that the address and the MD5 come from the same
            // one, even if it has changed since the size was asked for.
            FileModel database = co_await self->FindDatabaseAsync();
            *digest = database.m_FileMD5;
            co_return database.m_URL;
        });
    };
    // Throws before anything is written, so data with another MD5 leaves the earlier download as
    // it was.
    auto store = [self, digest](const Bytes& data) {
        if (!EqualsIgnoringCase(ZVMD5::GetMd5HashString_Byte(data), *digest))
            throw IOException("the downloaded database is not the one that the catalog names");
        self->_sqlRemoteFile->WriteAllBytes(data);
    };
    ZVWebRequest::HttpGet<Bytes>(operation, address, store, kDatabaseTimeout);
    return Net::AsyncWebOperationHandle(operation);
}

Task<> GameDataController::InitializeRemoteDatabaseAsync() {
    // A size of 0 means that the remote file already holds the catalog's database. If either step
    // throws, _sql is not replaced.
    if (co_await GetDownloadSizeAsync() > 0) co_await DownloadDependenciesAsync().Task();
    co_await OpenAsync(*_sqlRemoteFile);
}

void GameDataController::Close() {
    // The object stays, so Sql() still returns it, closed, until OpenAsync puts another in its
    // place.
    if (_sql) _sql->Close();
}

}  // namespace Zavel::Data
