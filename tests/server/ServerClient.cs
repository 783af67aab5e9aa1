using Base;
using Google.Protobuf;
using Zt4Proto;

namespace Tests;

/// <summary>A client that sends messages to the server and checks the answers.</summary>
sealed class ServerClient(ServerUnderTest server, IPipe pipe)
{
	readonly byte[] buffer = new byte[1 << 20];
	readonly List<IMessage> unread = [];
	int readPosition, writePosition;

	public IPipe Pipe => pipe;

	public string Token { get; private set; } = "";

	public uint Id { get; private set; }

	/// <summary>Runs the server, and returns all messages that the test hasn't taken yet. They stay in the list.</summary>
	public IReadOnlyList<IMessage> ReceiveMessages()
	{
		server.Step();
		Read();
		return unread;
	}

	void Read()
	{
		for (int count; (count = pipe.Read(buffer.AsSpan(writePosition))) > 0;)
		{
			writePosition += count;
			unread.AddRange(Coder.DecodeMessage(buffer, ref readPosition, ref writePosition));
		}
	}

	/// <summary>Returns all messages that have already arrived, without running the server.</summary>
	public IMessage[] TakeArrived()
	{
		Read();
		IMessage[] all = [.. unread];
		unread.Clear();
		return all;
	}

	public void Send(IMessage message) => pipe.Write(Coder.Encode(message));

	/// <summary>Takes the next message of a type. Earlier messages of other types are kept.</summary>
	public T Take<T>() where T : class, IMessage
	{
		var message = ReceiveMessages().OfType<T>().FirstOrDefault();
		var reason = pipe.State == PipeState.Closed ? "the connection is closed, maybe because the client was silent for too long: " : "";
		Assert.True(message != null, $"{reason}no {typeof(T).Name} among {string.Join(", ", unread.Select(m => m.Descriptor.Name))}");
		unread.Remove(message);
		return message;
	}

	public bool Has<T>() => ReceiveMessages().OfType<T>().Any();

	public List<IMessage> TakeAll()
	{
		List<IMessage> all = [.. ReceiveMessages()];
		unread.Clear();
		return all;
	}

	public void DiscardMessages()
	{
		ReceiveMessages();
		unread.Clear();
	}

	/// <summary>Sends a request and returns the answer of the same type.</summary>
	public T Ask<T>(T request) where T : class, IMessage
	{
		Send(request);
		return Take<T>();
	}

	/// <summary>Sends a request and returns an answer of another type.</summary>
	public void Ask<T>(IMessage request, out T answer) where T : class, IMessage
	{
		Send(request);
		answer = Take<T>();
	}

	public LoginMsg Login(string token)
	{
		var answer = Ask(new LoginMsg { Type = "Velmora", DeviceToken = token });
		(Id, Token) = (answer.Id, answer.DeviceToken);
		return answer;
	}

	public LoginMsg Register(string name, string gender = "male")
	{
		var answer = Ask(new LoginMsg { Type = "Velmora", Nickname = name, Gender = gender, TimeZone = 1, Province = "beijing" });
		(Id, Token) = (answer.Id, answer.DeviceToken);
		return answer;
	}

	/// <summary>Loads the profile, clothes and equipment, as the real client does after each login.</summary>
	public LoadProfileMsg LoadProfile()
	{
		var profile = Ask(new LoadProfileMsg());
		Send(new RequestEquipConfig { Force = true });
		return profile;
	}
}
