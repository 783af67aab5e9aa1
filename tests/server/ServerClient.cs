using Base;
using Google.Protobuf;
using Zt4Proto;

namespace Tests;

/// <summary>Speaks to the server as the game does, one message at a time.</summary>
sealed class ServerClient(ServerUnderTest server, IPipe pipe)
{
	readonly byte[] buffer = new byte[1 << 20];
	readonly List<IMessage> unread = [];
	int head, end;

	public IPipe Pipe => pipe;

	public string Token { get; private set; } = "";

	public uint Id { get; private set; }

	public PlayerData Profile { get; } = new();

	/// <summary>Everything that came and was not taken yet.</summary>
	public IReadOnlyList<IMessage> Unread
	{
		get
		{
			server.Step();
			Read();
			return unread;
		}
	}

	void Read()
	{
		for (int count; (count = pipe.Read(buffer.AsSpan(end))) > 0;)
		{
			end += count;
			unread.AddRange(Coder.DecodeMessage(buffer, ref head, ref end));
		}
	}

	/// <summary>What the server has said until now; it does nothing meanwhile.</summary>
	public IMessage[] TakeArrived()
	{
		Read();
		IMessage[] all = [.. unread];
		unread.Clear();
		return all;
	}

	public void Send(IMessage message) => pipe.Write(Coder.Encode(message));

	/// <summary>Takes the next message of this kind; what came before it stays.</summary>
	public T Take<T>() where T : class, IMessage
	{
		var message = Unread.OfType<T>().FirstOrDefault();
		Assert.True(message != null, $"no {typeof(T).Name} among {string.Join(", ", unread.Select(m => m.Descriptor.Name))}");
		unread.Remove(message);
		return message;
	}

	public bool Has<T>() => Unread.OfType<T>().Any();

	public List<IMessage> TakeAll()
	{
		List<IMessage> all = [.. Unread];
		unread.Clear();
		return all;
	}

	public void Forget()
	{
		_ = Unread;
		unread.Clear();
	}

	/// <summary>Sends a request and takes the answer of the same kind.</summary>
	public T Ask<T>(T request) where T : class, IMessage
	{
		Send(request);
		return Take<T>();
	}

	/// <summary>Sends a request whose answer is of another kind.</summary>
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

	/// <summary>Asks for the profile and the wardrobe, as every game does after its login.</summary>
	public LoadProfileMsg Load()
	{
		var profile = Ask(new LoadProfileMsg());
		Send(new RequestEquipConfig { Force = true });
		return profile;
	}
}
