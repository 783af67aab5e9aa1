namespace Server;

interface IHandler
{
	Type Message { get; }

	bool BeforeLogin { get; }

	bool Frequent { get; }

	void Initialize(World world);

	/// <exception cref="Google.Protobuf.InvalidProtocolBufferException">The body is not such a message.</exception>
	void Handle(Session session, ReadOnlySpan<byte> body);

	void Fail(Session session);
}
