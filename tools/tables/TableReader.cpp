/*
 * Turns a table's text into rows of strings, ordered like the table's columns, and hands each to a
 * callback. Lines are joined, split into cells and taken as column names or as a row; a row is
 * then expanded into each combination of its values, with formulas computed on the way. Finished
 * rows are kept by key from one Read to the next, for quotes and to find duplicates, so files that
 * quote each other need the same reader, the quoted rows first. _column follows the work so that
 * an error can name its column.
 */
#include "tools/tables/TableReader.h"

#include <charconv>
#include <sstream>

#include "engine/content/ReadFile.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"

using Zavel::Data::TableColumn;

// A place without a column is for formulas only, so it counts as a number.
static bool IsNumber(const TableColumn* column) { return !column || column->IsNumber(); }

static bool IsSmallLetter(char c) { return c >= 'a' && c <= 'z'; }
static bool IsName(std::string_view text) {
    return !text.empty() && !std::isdigit(static_cast<unsigned char>(text[0])) &&
           std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}

static std::vector<std::string_view> SplitCells(std::string_view line) {
    std::vector<std::string_view> cells;
    while (!(line = Trim(line)).empty()) {
        // A single space stays inside a cell: 20 * Level is one cell.
        size_t end = std::min({line.find("  "), line.find('\t'), line.size()});
        cells.push_back(line.substr(0, end));
        line.remove_prefix(end);
    }
    return cells;
}

// 1..5, 20..1 or 2,3,5..7; nothing when the text is anything else.
static std::vector<double> ReadValues(std::string_view text) {
    std::vector<double> values;
    for (const std::string& part : Split(text, ",")) {
        size_t dots = part.find("..");
        auto first = TryParse<double>(std::string_view(part).substr(0, dots));
        auto last = dots == part.npos ? first : TryParse<double>(std::string_view(part).substr(dots + 2));
        // Empty makes ReadCell take the whole text as a formula, so one such part drops the values
        // already read.
        if (!first || !last) return {};
        double step = *last < *first ? -1 : 1;
        // The sign of step lets one test serve both directions: 5..2 gives 5, 4, 3, 2, and 1..2.5
        // gives 1, 2.
        for (double value = *first; (*last - value) * step >= 0; value += step) values.push_back(value);
    }
    return values;
}

// As short as a float allows, so that 1.2 stays 1.2.
static std::string WriteNumber(double number) {
    if (number == std::floor(number)) return std::to_string(Convert<int64_t>(number));
    char text[32];
    // The way through float drops the noise of double arithmetic: 0.1 + 0.2 is written as 0.3.
    return {text, std::to_chars(text, text + sizeof text, float(number)).ptr};
}

void TableReader::Read(const std::string& file, const RowAction& addRow) {
    _addRow = addRow;
    _places.clear(), _names.clear();
    std::istringstream lines(ReadFile(file));
    std::string whole, line;
    int number = 0, first = 0;
    // A line is complete only when the next one begins or the file ends, so it is read late; first
    // keeps the number where it began, for errors.
    auto finish = [&] {
        _column.clear();
        try {
            if (!whole.empty()) ReadLine(whole);
        } catch (const Exception& e) {
            throw FormatException(file + ":" + std::to_string(first) + ": " +
                                  (_column.empty() ? "" : _column + ": ") + e.Message());
        }
        whole.clear();
    };
    while (std::getline(lines, line)) {
        ++number;
        if (Trim(line).empty() || line[0] == '#') continue;
        if (line[0] == ' ' || line[0] == '\t') {
            // The two spaces end the cell before, so a cell can't run on across lines.
            whole += "  " + line;
            continue;
        }
        finish();
        whole = line, first = number;
    }
    finish();
}

void TableReader::ReadLine(std::string_view line) {
    std::vector<std::string_view> cells = SplitCells(line);
    if (!ReadNames(cells)) ReadRow(cells);
}

bool TableReader::ReadNames(const std::vector<std::string_view>& cells) {
    bool known = false;
    for (std::string_view cell : cells) {
        std::string_view name = cell.substr(0, cell.find('='));
        if (!IsName(name)) return false;
        known |= _table.Column(name) != nullptr;
    }
    // A row of plain words looks like names too. It counts as names only if the table knows one of
    // them, or if this file has given no names yet. Nothing has been changed up to here, so the
    // columns in force stay for ReadRow.
    if (!known && !_places.empty()) return false;
    _places.clear(), _names.clear();
    for (std::string_view cell : cells) {
        size_t equals = cell.find('=');
        _column = std::string(cell.substr(0, equals));
        const TableColumn* column = _table.Column(_column);
        if (!column && !IsSmallLetter(_column[0])) throw FormatException("the table has no such column");
        if (std::ranges::find(_names, _column) != _names.end()) throw FormatException("stands there twice");
        _places.push_back({_column, column, {}});
        if (equals != cell.npos) _places.back().fixed = ReadCell(cell.substr(equals + 1), _places.size() - 1);
        _names.push_back(_column);
    }
    return true;
}

void TableReader::ReadRow(const std::vector<std::string_view>& cells) {
    if (_places.empty()) throw FormatException("a line of column names must come first");
    // Sized once, since row keeps pointers into it.
    std::vector<Cell> own(_places.size());
    std::vector<const Cell*> row;
    auto next = cells.begin();
    for (size_t i = 0; i < _places.size(); ++i) {
        const Place& place = _places[i];
        _column = place.name;
        if (!place.fixed) {
            if (next == cells.end()) throw FormatException("the row ends before it");
            own[i] = ReadCell(*next++, i);
        }
        row.push_back(place.fixed ? &*place.fixed : &own[i]);
    }
    _column.clear();
    if (next != cells.end()) throw FormatException("no column for \"" + std::string(*next) + "\"");
    _numbers.assign(_places.size(), 0);
    _values.clear();
    for (const TableColumn& column : _table.Columns) _values.emplace_back(IsNumber(&column) ? "0" : "");
    Expand(row, 0);
}

TableReader::Cell TableReader::ReadCell(std::string_view text, size_t place) const {
    if (!IsNumber(_places[place].column))
        return ReadText(text == "-" ? "" : Replace(Replace(text, "\\n", "\n"), "\\s", " "), place);
    // One 0 rather than no numbers, which would mean a formula.
    if (text == "-") return {{0}, {}, {}};
    Cell cell{ReadValues(text), {}, {}};
    if (cell.numbers.empty()) cell.formulas.push_back(ReadFormula(text, place));
    return cell;
}

TableReader::Cell TableReader::ReadText(std::string_view text, size_t place) const {
    // The single number makes Expand take a text cell exactly once.
    Cell cell{{0}, {}, {""}};
    for (size_t open, close; (close = text.find('}', open = text.find('{'))) != text.npos;) {
        std::string_view inside = text.substr(open + 1, close - open - 1);
        size_t digits = std::min(inside.find_first_not_of("0123456789"), inside.size());
        bool filledByGame = digits == inside.size() || (digits > 0 && inside[digits] == ':');  // {0} {0:0.0}
        cell.texts.back() += text.substr(0, filledByGame ? close + 1 : open);
        if (!filledByGame) {
            size_t colon = std::min(inside.find(':'), inside.size());
            // Only a name before the colon makes a quote: {NAME_:Id} gives NAME_ and the formula
            // Id, while {a > 1 ? 2 : 3} stays one formula.
            bool quotes = IsName(inside.substr(0, colon)) && colon < inside.size();
            cell.quoted.emplace_back(inside.substr(0, quotes ? colon : 0));
            cell.formulas.push_back(ReadFormula(inside.substr(quotes ? colon + 1 : 0), place));
            cell.texts.emplace_back();
        }
        text.remove_prefix(close + 1);
    }
    cell.texts.back() += text;
    return cell;
}

Formula TableReader::ReadFormula(std::string_view text, size_t place) const {
    // _names runs in step with _places, so these names match the numbers that Expand has set
    // before it reaches this place.
    return {text, std::span(_names).first(place), _functions};
}

// Goes depth first, so the last place changes fastest: 1..2 beside 1..3 gives 1 1, 1 2, 1 3, 2 1
// and so on. Nothing is undone on the way back, as every later place is set again before Add.
void TableReader::Expand(const std::vector<const Cell*>& cells, size_t place) {
    if (place == cells.size()) return Add();
    const Cell& cell = *cells[place];
    const TableColumn* column = _places[place].column;
    auto take = [&](double number) {
        _column = _places[place].name;
        _numbers[place] = number;
        if (column) _values[size_t(column - _table.Columns.data())] = ValueOf(cell, *column, number);
        Expand(cells, place + 1);
    };
    for (double number : cell.numbers) take(number);
    if (cell.numbers.empty()) {
        _column = _places[place].name;
        take(cell.formulas[0].Compute(_numbers));
    }
}

std::string TableReader::ValueOf(const Cell& cell, const TableColumn& column, double number) const {
    if (column.type == TableColumn::Integer) return std::to_string(Convert<int32_t>(number));
    if (column.type == TableColumn::Real) return WriteNumber(number);
    std::string text;
    for (size_t i = 0; i < cell.texts.size(); ++i) {
        text += cell.texts[i];
        if (i == cell.formulas.size()) break;
        std::string number = WriteNumber(cell.formulas[i].Compute(_numbers));
        text += cell.quoted[i].empty() ? number : Quote(cell.quoted[i] + number, column);
    }
    return text;
}

const std::string& TableReader::Quote(const std::string& key, const TableColumn& column) const {
    // Finds only rows that Add has stored, by their whole key: NAME_ and 1 look for NAME_1.
    auto row = _rows.find(key);
    if (row == _rows.end()) throw FormatException("there is no row " + key + " above");
    return row->second[size_t(&column - _table.Columns.data())];
}

void TableReader::Add() {
    _column.clear();
    auto when = std::ranges::find(_names, "when");
    // All values have been computed by now, so a formula or quote that fails does so even in a row
    // that is left out. The key of such a row stays free.
    if (when != _names.end() && _numbers[size_t(when - _names.begin())] == 0) return;
    // Also those that aren't named: a row may not do without them.
    for (const TableColumn& column : _table.Columns) {
        if (column.IsNumber() || column.type == TableColumn::Text) continue;
        _column = std::string(column.name);
        column.ReadTime(_values[size_t(&column - _table.Columns.data())]);
    }
    _column.clear();
    // Level 1 and RarityId 3 as primary key give "1, 3".
    std::string key;
    for (std::string_view name : _table.PrimaryKey)
        key += (key.empty() ? "" : ", ") + _values[size_t(_table.Column(name) - _table.Columns.data())];
    // Stores a copy, since the next row is written over _values; addRow must copy too if it keeps
    // the row.
    if (!_rows.emplace(key, _values).second) throw FormatException("there is a row " + key + " already");
    _addRow(_values);
}
