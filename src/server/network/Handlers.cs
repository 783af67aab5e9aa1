/*
 * Finds the concrete IHandler types in this assembly by reflection and creates one instance of
 * each, so a new handler needs a parameterless constructor but no registration.
 */
using Zt4Proto;

namespace Server;

/// <summary>Creates all message handlers and finds them by message code.</summary>
sealed class Handlers
{
	readonly Dictionary<int, IHandler> byCode = [];

	public Handlers(World world)
	{
		foreach (var type in typeof(Handlers).Assembly.GetTypes())
		{
			if (type.IsAbstract || !typeof(IHandler).IsAssignableFrom(type))
				continue;

			var handler = (IHandler)Activator.CreateInstance(type)!;
			handler.Initialize(world);
			var code = MessageMetaInfoPool.Instance.GetMessageCode(handler.Message);
			// Add throws if two handlers have the same message code.
			byCode.Add(code >= 0 ? code : throw new InvalidOperationException($"{handler.Message.Name} is missing in MessageCodes.cs"), handler);
		}
	}

	public IHandler? Find(int code) => byCode.GetValueOrDefault(code);
}
