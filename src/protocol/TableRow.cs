using System.Collections;
using System.Globalization;
using Base;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Zt4Proto;

/// <summary>
/// Reads a row of a content table by column name. Invalid values throw an exception with the file, the line and the reason. Client and
/// server use the same rules.
/// </summary>
/// <param name="file">The file name to use in error messages</param>
public class TableRow(string file, Csv table, Csv.Row row)
{
	/// <summary>Returns the text of a cell without surrounding spaces.</summary>
	public string Text(string column) => table.HasColumn(column) ? row[column].Trim() : throw Fault($"no column {column}");

	/// <summary>Whether the cell contains any text.</summary>
	public bool Has(string column) => Text(column).Length > 0;

	/// <summary>Returns the text of a cell. If it isn't one of the given words, throws an exception.</summary>
	public string OneOf(string column, params string[] allowed) =>
		Text(column) is var word && allowed.Contains(word)
			? word
			: throw Fault($"{column} is \"{word}\", not {string.Join(" or ", allowed)}");

	public int Int(string column) => Parse<int>(column, NumberStyles.Integer);

	/// <summary>Returns the number in a cell, or null if the cell is empty.</summary>
	public int? IntOrNone(string column) => Has(column) ? Int(column) : null;

	public uint UInt(string column) => Parse<uint>(column, NumberStyles.Integer);

	public double Number(string column) => Parse<double>(column, NumberStyles.Float);

	public bool Flag(string column) => Text(column) switch
	{
		"1" => true,
		"0" or "" => false,
		var other => throw Fault($"{column} is \"{other}\", not 0 or 1"),
	};

	/// <summary>Reads a cell that contains a list of numbers, separated by "|".</summary>
	public double[] Numbers(string column) => [.. Text(column).Split('|').Select(part =>
		double.TryParse(part, CultureInfo.InvariantCulture, out var value) ? value : throw Fault($"{column}: \"{part}\" is not a number"))];

	/// <summary>Reads a cell with a custom parser. If parsing fails, the error message includes the file and the line.</summary>
	public T Read<T>(string column, Func<string, T> read)
	{
		try
		{
			return read(Text(column));
		}
		catch (Exception e) when (e is FormatException or OverflowException or IndexOutOfRangeException)
		{
			throw Fault($"{column} is \"{Text(column)}\": {e.Message}");
		}
	}

	/// <inheritdoc cref="Read{T}"/>
	public void Read(string column, Action<string> read) => Read(column, cell =>
	{
		read(cell);
		return true;
	});

	T Parse<T>(string column, NumberStyles style) where T : System.Numerics.INumberBase<T> =>
		T.TryParse(Text(column), style, CultureInfo.InvariantCulture, out var value)
			? value
			: throw Fault($"{column} is \"{Text(column)}\", not a valid number");

	/// <summary>
	/// Creates a message from the row. Each field is read from the column of the same name, and the items of a list are separated by ";" or
	/// "|".
	/// </summary>
	/// <param name="columns">The column for each field that has a different name in the table</param>
	public T ToMessage<T>(IReadOnlyDictionary<string, string>? columns = null) where T : class, IMessage<T>, new()
	{
		var message = new T();
		foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
		{
			var column = columns?.GetValueOrDefault(field.Name) ?? field.Name;
			if (field.FieldType == FieldType.Message || !table.HasColumn(column) || row[column].Length == 0)
				continue;

			if (field.IsRepeated)
				foreach (var part in row[column].Split(';', '|'))
					((IList)field.Accessor.GetValue(message)).Add(Value(field, part));
			else
				field.Accessor.SetValue(message, Value(field, row[column]));
		}
		return message;
	}

	object Value(FieldDescriptor field, string cell)
	{
		object? value = field.FieldType switch
		{
			FieldType.String => cell,
			FieldType.Bool => cell is "0" or "1" ? cell == "1" : null,
			FieldType.UInt32 => uint.TryParse(cell, CultureInfo.InvariantCulture, out var v) ? v : null,
			FieldType.Int32 => int.TryParse(cell, CultureInfo.InvariantCulture, out var v) ? v : null,
			FieldType.Int64 => long.TryParse(cell, CultureInfo.InvariantCulture, out var v) ? v : null,
			FieldType.Float => float.TryParse(cell, CultureInfo.InvariantCulture, out var v) ? v : null,
			FieldType.Enum => (field.EnumType.FindValueByName(cell) ??
				(int.TryParse(cell, CultureInfo.InvariantCulture, out var v) ? field.EnumType.FindValueByNumber(v) : null)) is { } known
				? Enum.ToObject(field.EnumType.ClrType, known.Number) : null,
			_ => null,
		};
		return value ?? throw Fault($"{field.Name} is \"{cell}\", not a {field.FieldType}");
	}

	public InvalidDataException Fault(string reason) => new($"{file}:{row.Line}: {reason}");
}
