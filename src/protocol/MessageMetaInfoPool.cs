using System.Reflection;
using Base;
using Google.Protobuf;

namespace Zt4Proto;

/// <summary>Leads from a message's type to its code, and from a code to the parser.</summary>
public sealed class MessageMetaInfoPool
{
	public static MessageMetaInfoPool Instance { get; } = new();

	readonly Dictionary<Type, short> codes = [];
	readonly Dictionary<short, MessageParser> parsers = [];

	MessageMetaInfoPool()
	{
		// The first declared type with a code wins: 13206 stands on two of them.
		foreach (var type in typeof(MessageMetaInfoPool).Assembly.GetTypes().OrderBy(t => t.MetadataToken))
		{
			if (!typeof(IMessage).IsAssignableFrom(type) || type.GetCustomAttribute<MessageIdAttribute>() is not { } id)
				continue;

			codes[type] = id.MessageId;
			if (type.GetProperty("Parser", BindingFlags.Public | BindingFlags.Static)?.GetValue(null) is MessageParser parser)
				parsers.TryAdd(id.MessageId, parser);
		}
	}

	/// <summary>-1 for a type that never travels alone.</summary>
	public short GetMessageCode(Type type) => codes.GetValueOrDefault(type, (short)-1);

	public MessageParser? GetMessageParser(short code)
	{
		if (parsers.TryGetValue(code, out var parser))
			return parser;

		Log.Error($"cant find messageid {code} parser");
		return null;
	}
}
