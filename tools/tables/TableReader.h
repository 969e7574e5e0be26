// Reads a game table from its text file: a line of column names, then the rows. Cells stand apart by tabs or
// by two spaces or more.
//
//     # What the step from a level to the next costs.
//     Level   RarityId  EXP                     Money=EXP * 3
//     1..100  1..3      20 * Level * RarityId
//
// A cell of numbers is a number, a formula (Formula.h) of the columns before it, or several values: 1..100 or
// 2,3,5,7. A row with several values stands for one row for each, and for each pair when two cells have
// several. A cell of text is the text, with formulas in braces: {Id}_ItemIcon; \n is a line break
// and \s a space, which its ends would lose otherwise. A dash leaves a cell empty. {NAME_:Id} repeats what
// the same column says for NAME_1, NAME_2 ... above, or in a file that was read before.
//
// Columns that aren't named are 0 or empty. A column that is followed by = and a value or formula has it in
// every row and takes no cell. Names that the table doesn't know and that begin with a small letter are for
// formulas only; rows whose "when" is 0 are left out. A later line of column names is good for the rows below
// it, and a line that begins with a space goes on with the one before.
#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "framework/data/Table.h"
#include "tools/tables/Formula.h"

class TableReader {
public:
    // Gets the values of a row in the order of the table's columns.
    using RowAction = std::function<void(const std::vector<std::string>&)>;

    TableReader(const Zavel::Data::TableData& table, const Formula::Functions& functions)
        : _table(table), _functions(functions) {}

    // One file of the table after the other. FormatException names file, line and column.
    void Read(const std::string& file, const RowAction& addRow);

private:
    struct Cell {
        std::vector<double> numbers;  // none: the formula tells it
        std::vector<Formula> formulas;
        std::vector<std::string> texts;   // what stands around a text's formulas, one more than there are
        std::vector<std::string> quoted;  // for each formula: the beginning of the key that it ends, if any
    };
    struct Place {
        std::string name;
        const Zavel::Data::TableColumn* column;  // none: for formulas only
        std::optional<Cell> fixed;
    };

    void ReadLine(std::string_view line);
    bool ReadNames(const std::vector<std::string_view>& cells);
    void ReadRow(const std::vector<std::string_view>& cells);
    // Their formulas may use the places before this one.
    Cell ReadCell(std::string_view text, size_t place) const;
    Cell ReadText(std::string_view text, size_t place) const;
    Formula ReadFormula(std::string_view text, size_t place) const;
    // Takes each value of a place with all values of the places after it.
    void Expand(const std::vector<const Cell*>& cells, size_t place);
    void Add();
    std::string ValueOf(const Cell& cell, const Zavel::Data::TableColumn& column, double number) const;
    const std::string& Quote(const std::string& key, const Zavel::Data::TableColumn& column) const;

    const Zavel::Data::TableData& _table;
    const Formula::Functions& _functions;
    RowAction _addRow;
    std::vector<Place> _places;
    std::vector<std::string> _names;   // of the places
    std::vector<double> _numbers;      // of the row in work, by place
    std::vector<std::string> _values;  // the same as the database takes them, by column
    std::unordered_map<std::string, std::vector<std::string>> _rows;  // so far, by their keys
    std::string _column;                                              // in work, for errors
};
