using Google.Protobuf;

namespace Server;

/// <summary>
/// What the server does about one kind of message. The table of handlers finds every class that derives from this.
/// What the handler changes is stored before anything that it sends leaves; if it throws, neither happens.
/// </summary>
abstract class Handler<T> : IHandler where T : class, IMessage<T>, new()
{
	/// <summary>What no message of this kind has would only be kept and passed on.</summary>
	static readonly MessageParser<T> parser = new MessageParser<T>(() => new T()).WithDiscardUnknownFields(true);

	protected World World { get; private set; } = null!;

	/// <summary>True for what a link may send before it has logged in.</summary>
	public virtual bool BeforeLogin => false;

	/// <summary>True for what players send in quantity while they play, and for what their games wait on without end; the limit on requests leaves it out.</summary>
	public virtual bool Frequent => false;

	public Type Message => typeof(T);

	public void Initialize(World world)
	{
		World = world;
		Start();
	}

	/// <summary>Runs once before the first message, to read settings.</summary>
	protected virtual void Start()
	{
	}

	public void Handle(Session session, ReadOnlySpan<byte> body) => Handle(session, parser.ParseFrom(body));

	protected abstract void Handle(Session session, T message);

	/// <summary>Answers a request that broke; nothing of what it did is left. Most games go on without a word.</summary>
	public virtual void Fail(Session session)
	{
	}
}
