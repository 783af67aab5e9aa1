namespace Server;

interface IHandler
{
	Type Message { get; }

	bool BeforeLogin { get; }

	bool IsFrequent { get; }

	void Initialize(World world);

	/// <exception cref="Google.Protobuf.InvalidProtocolBufferException">The body isn't a valid message of this type.</exception>
	void Handle(Session session, ReadOnlySpan<byte> body);

	void Fail(Session session);
}
