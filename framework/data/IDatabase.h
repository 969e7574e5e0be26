// What a database offers to the code that keeps tables: the few statements that tables need, whichever
// library runs them. Names are constants of our own code; values are always bound, never written into a
// statement. Each row goes to the action that the caller gives; the row is only good inside that call.
#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Task.h"
#include "engine/core/Value.h"

namespace Zavel::Data {

// Taken as {a, b}, as an array or as a vector.
template <class T>
struct ListOf : std::span<const T> {
    using std::span<const T>::span;
    ListOf(std::initializer_list<T> items) : std::span<const T>(items.begin(), items.size()) {}
};
using Names = ListOf<std::string_view>;
using Values = ListOf<Value>;

// How the terms of a select are joined.
enum class Condition { AND = 1, OR = 2 };

template <class TConnection, class TState, class TRow>
class IDatabase {
public:
    using RowAction = std::function<void(const TRow&)>;
    virtual ~IDatabase() = default;

    virtual TConnection Connection() const = 0;
    virtual TState State() const = 0;
    virtual void Open() = 0;
    virtual Task<> OpenAsync() = 0;
    virtual void Close() = 0;

    virtual void SelectAll(std::string_view tableName, const RowAction& dataReaderAction) = 0;
    virtual void SelectAll(std::string_view tableName, Names columnName,
                           const RowAction& dataReaderAction) = 0;
    // The rows whose key columns equal the values.
    virtual void Select(std::string_view tableName, Names decideColumnName, Values decideValues,
                        const RowAction& dataReaderAction, Condition condition = Condition::AND) = 0;
    virtual void Select(std::string_view tableName, Names columnName, Names decideColumnName,
                        Values decideValues, const RowAction& dataReaderAction) = 0;

    virtual void Insert(std::string_view tableName, Names columnName, Values values) = 0;
    virtual void Update(std::string_view tableName, Names columnName, Values values, Names decideColumnName,
                        Values decideValues) = 0;
    virtual void Delete(std::string_view tableName, Names decideColumnName, Values decideValues) = 0;
    // All rows in one statement. The second form takes names that were put together at run time.
    virtual void BatchInsert_1(std::string_view tableName, Names columnName,
                               std::span<const ValueList> values) = 0;
    virtual void BatchInsert_2(std::string_view tableName, std::span<const std::string> columnName,
                               std::span<const ValueList> values) = 0;
};

}  // namespace Zavel::Data
