using System.Collections;
using System.Globalization;
using Base;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Zt4Proto;

/// <summary>
/// A line of a table, read by the names of its columns, and strictly: whoever edits the tables is told the file, the line and the
/// reason. Game and server read alike.
/// </summary>
/// <param name="file">how a fault calls the table</param>
public class TableRow(string file, Csv table, Csv.Row row)
{
	/// <summary>Without the blanks around it.</summary>
	public string Text(string column) => table.HasColumn(column) ? row[column].Trim() : throw Fault($"no column {column}");

	/// <summary>Something stands there.</summary>
	public bool Has(string column) => Text(column).Length > 0;

	/// <summary>One of these words, and nothing else.</summary>
	public string OneOf(string column, params string[] words) =>
		Text(column) is var word && words.Contains(word) ? word : throw Fault($"{column} is \"{word}\", not {string.Join(" or ", words)}");

	public int Int(string column) => Parse<int>(column, NumberStyles.Integer);

	/// <summary>Null for an empty cell.</summary>
	public int? IntOrNone(string column) => Has(column) ? Int(column) : null;

	public uint UInt(string column) => Parse<uint>(column, NumberStyles.Integer);

	public double Number(string column) => Parse<double>(column, NumberStyles.Float);

	public bool Flag(string column) => Text(column) switch
	{
		"1" => true,
		"0" or "" => false,
		var other => throw Fault($"{column} is \"{other}\", not 0 or 1"),
	};

	/// <summary>Parted by "|".</summary>
	public double[] Numbers(string column) => [.. Text(column).Split('|').Select(part =>
		double.TryParse(part, CultureInfo.InvariantCulture, out var value) ? value : throw Fault($"{column}: \"{part}\" is not a number"))];

	/// <summary>A cell that is written in a way of its own.</summary>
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
			: throw Fault($"{column} is \"{Text(column)}\", not a number that fits");

	/// <summary>A message with every field set that has a column of its name. Lists are parted by ";" or "|".</summary>
	/// <param name="columns">by field, where they have other names</param>
	public T Into<T>(IReadOnlyDictionary<string, string>? columns = null) where T : class, IMessage<T>, new()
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
