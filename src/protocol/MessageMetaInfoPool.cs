using System.Reflection;
using Base;
using Google.Protobuf;

namespace Zt4Proto;

/// <summary>Finds the code for a message type, and the parser for a message code.</summary>
public sealed class MessageMetaInfoPool
{
	public static MessageMetaInfoPool Instance { get; } = new();

	readonly Dictionary<Type, short> codes = [];
	readonly Dictionary<short, MessageParser> parsers = [];

	MessageMetaInfoPool()
	{
		// If several message types share a code, received messages with this code are parsed as the first of these types. Only code 13206
		// is shared.
		foreach (var type in typeof(MessageMetaInfoPool).Assembly.GetTypes().OrderBy(t => t.MetadataToken))
		{
			if (!typeof(IMessage).IsAssignableFrom(type) || type.GetCustomAttribute<MessageIdAttribute>() is not { } id)
				continue;

			codes[type] = id.MessageId;
			if (type.GetProperty("Parser", BindingFlags.Public | BindingFlags.Static)?.GetValue(null) is MessageParser parser)
				parsers.TryAdd(id.MessageId, parser);
		}
	}

	/// <summary>Returns the code of a message type, or -1 if messages of this type are only sent as part of other messages.</summary>
	public short GetMessageCode(Type type) => codes.GetValueOrDefault(type, (short)-1);

	public MessageParser? GetMessageParser(short code)
	{
		if (parsers.TryGetValue(code, out var parser))
			return parser;

		Log.Error($"cant find messageid {code} parser");
		return null;
	}
}
