using System.Reflection;
using System.Text;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// A tool for developers who add messages.
partial class VC_MainMenu
{
	/// <summary>Writes a text file with C# declarations of all message classes and their codes. Returns the file's path.</summary>
	public static string GenerateMessgeMetaData()
	{
		StringBuilder list = new("namespace Zt4Proto;\n\n");
		foreach (var type in typeof(LoginMsg).Assembly.GetTypes())
			if (typeof(IMessage).IsAssignableFrom(type) && type.GetCustomAttribute<MessageIdAttribute>() is { } id)
				list.Append($"[MessageId(OPCODE_GAME.{(OPCODE_GAME)id.MessageId})] partial class {type.Name};\n");
		var file = Path.Combine(SavedSettings.Folder, "messages.txt");
		SafeFile.Write(file, list.ToString());
		return file;
	}
}
