using System.Collections;
using System.Globalization;
using Base;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Server;

/// <summary>A line of a catalogue, read strictly: whoever edits the tables is told the file, the line and the reason.</summary>
sealed class TableRow(Tables tables, string file, Csv table, Csv.Row row)
{
	public string Text(string column) => table.Columns.Contains(column) ? row[column] : throw Fault($"no column {column}");

	/// <summary>One of these words, and nothing else.</summary>
	public string OneOf(string column, params string[] words) =>
		Text(column) is var word && words.Contains(word) ? word : throw Fault($"{column} is \"{word}\", not {string.Join(" or ", words)}");

	public int Int(string column) => Parse<int>(column, NumberStyles.Integer);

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

	/// <summary>Numbers and what belongs to them, written "4>10|6>2".</summary>
	public List<Grant> Pairs(string column)
	{
		try
		{
			return Grant.ParseList(Text(column));
		}
		catch (FormatException e)
		{
			throw Fault($"{column}: {e.Message}");
		}
	}

	/// <summary>Items and amounts, written in the same way.</summary>
	public List<Grant> Grants(string column)
	{
		var grants = Pairs(column);
		return grants.FindIndex(g => !IsItem(g.Item)) is >= 0 and var unknown ? throw Fault($"{column}: {grants[unknown].Item} is no item") : grants;
	}

	/// <summary>An item by its global id.</summary>
	public uint Item(string column) => UInt(column) is var id && IsItem(id) ? id : throw Fault($"{column}: {id} is no item");

	bool IsItem(uint id) => tables.Items?.Has(id) != false;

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
			if (field.FieldType == FieldType.Message || !table.Columns.Contains(column) || row[column].Length == 0)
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
