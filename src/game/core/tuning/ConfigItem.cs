using System.Text;

namespace ZT4.Client;

/// <summary>
/// A line of the tuning script: a tuning value such as the speed of the ball, the heading of a section, or other Lua code.
/// </summary>
public sealed class ConfigItem
{
	/// <summary>Whether the line defines a tuning value.</summary>
	public bool IsValidKey { get; init; }

	public string Key { get; init; } = "";

	/// <summary>The tuning value as Lua code, exactly as written in the script. Strings include their quotes.</summary>
	public string Value { get; set; } = "";

	public string Comment { get; init; } = "";

	/// <summary>The complete line.</summary>
	public string Content { get; init; } = "";

	public bool IsSection { get; init; }

	public string SectionName { get; init; } = "";

	/// <summary>Parses a line of the tuning script.</summary>
	/// <param name="section">The section of the tuning script that contains the line</param>
	public static ConfigItem Read(string line, string section)
	{
		var entryStart = line.IndexOf("p[", StringComparison.Ordinal);
		if (entryStart > 0 && line[entryStart - 1] != '-' && entryStart + 2 < line.Length && line[entryStart + 2] != '\'')
		{
			var keyStart = line.IndexOf('"', entryStart) + 1;
			var keyEnd = keyStart > 0 ? line.IndexOf('"', keyStart) : -1;
			var equalsSign = keyEnd > 0 ? line.IndexOf('=', keyEnd) : -1;
			if (equalsSign > 0)
			{
				var commentStart = FindComment(line, equalsSign);
				return new()
				{
					IsValidKey = true, Content = line, SectionName = section, Key = line[keyStart..keyEnd].Trim(),
					Value = line[(equalsSign + 1)..(commentStart < 0 ? line.Length : commentStart)].Trim(),
					Comment = commentStart < 0 ? "" : line[commentStart..],
				};
			}
		}

		var sectionStart = line.IndexOf("--[", StringComparison.Ordinal);
		var sectionEnd = sectionStart > 0 ? line.IndexOf(']', sectionStart) : -1;
		return sectionEnd > 0
			? new() { IsSection = true, Content = line, SectionName = line[(sectionStart + 3)..sectionEnd] }
			: new() { Content = line, SectionName = section };
	}

	/// <summary>Returns where a comment starts in a line of the tuning script.</summary>
	static int FindComment(string line, int from)
	{
		var inString = false;
		for (var i = from; i < line.Length; i++)
			if (line[i] == '"')
				inString = !inString;
			else if (inString && line[i] == '\\')
				i++;
			else if (!inString && line.AsSpan(i).StartsWith("--"))
				return i;
		return -1;
	}

	public override string ToString() => IsValidKey ? $"\tp[\"{Key}\"]={Value}\t{Comment}" : Content;

	public void AppendToBuilder(StringBuilder builder) => builder.Append(this).Append("\r\n");
}
