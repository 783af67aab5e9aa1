using Google.Protobuf;

namespace Server;

/// <summary>
/// Base class for the handlers of client messages. Derived classes are registered automatically. If a handler throws an exception, its
/// database changes and responses are discarded.
/// </summary>
abstract class Handler<T> : IHandler where T : class, IMessage<T>, new()
{
	/// <summary>Discard unknown fields in client messages. Otherwise, they would be stored and forwarded to other players.</summary>
	static readonly MessageParser<T> parser = new MessageParser<T>(() => new T()).WithDiscardUnknownFields(true);

	protected World World { get; private set; } = null!;

	/// <summary>Whether clients may send this message before they have logged in.</summary>
	public virtual bool BeforeLogin => false;

	/// <summary>
	/// Whether this message is exempt from the limit for requests, for example because clients send it often during a match. The higher
	/// limit for all messages still applies.
	/// </summary>
	public virtual bool IsFrequent => false;

	public Type Message => typeof(T);

	public void Initialize(World world)
	{
		World = world;
		Start();
	}

	/// <summary>Prepares this message handler, for example by reading its settings. Called once, before the first message.</summary>
	protected virtual void Start()
	{
	}

	public void Handle(Session session, ReadOnlySpan<byte> body) => Handle(session, parser.ParseFrom(body));

	protected abstract void Handle(Session session, T message);

	/// <summary>Override this method to send a response when the request has failed.</summary>
	public virtual void Fail(Session session)
	{
	}
}
