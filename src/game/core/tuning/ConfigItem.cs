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
		var at = line.IndexOf("p[", StringComparison.Ordinal);
		if (at > 0 && line[at - 1] != '-' && at + 2 < line.Length && line[at + 2] != '\'')
		{
			var from = line.IndexOf('"', at) + 1;
			var to = from > 0 ? line.IndexOf('"', from) : -1;
			var sign = to > 0 ? line.IndexOf('=', to) : -1;
			if (sign > 0)
			{
				var comment = CommentAfter(line, sign);
				return new()
				{
					IsValidKey = true, Content = line, SectionName = section, Key = line[from..to].Trim(),
					Value = line[(sign + 1)..(comment < 0 ? line.Length : comment)].Trim(), Comment = comment < 0 ? "" : line[comment..],
				};
			}
		}

		var head = line.IndexOf("--[", StringComparison.Ordinal);
		var end = head > 0 ? line.IndexOf(']', head) : -1;
		return end > 0
			? new() { IsSection = true, Content = line, SectionName = line[(head + 3)..end] }
			: new() { Content = line, SectionName = section };
	}

	/// <summary>Returns where a comment starts in a line of the tuning script.</summary>
	static int CommentAfter(string line, int from)
	{
		var inText = false;
		for (var i = from; i < line.Length; i++)
			if (line[i] == '"')
				inText = !inText;
			else if (inText && line[i] == '\\')
				i++;
			else if (!inText && line.AsSpan(i).StartsWith("--"))
				return i;
		return -1;
	}

	public override string ToString() => IsValidKey ? $"\tp[\"{Key}\"]={Value}\t{Comment}" : Content;

	public void AppendToBuilder(StringBuilder builder) => builder.Append(this).Append("\r\n");
}
