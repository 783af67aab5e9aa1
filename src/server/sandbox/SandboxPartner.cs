namespace Server;

/// <summary>Base class for simulated external services, such as payment and ads.</summary>
abstract class SandboxPartner(string name)
{
	const int MaxLogLines = 200, MaxLineLength = 500;

	readonly Queue<string> log = [];

	/// <summary>The name of this simulated service in the server's settings and in web addresses.</summary>
	public string Name => name;

	/// <summary>The latest requests to this service, newest last.</summary>
	public IEnumerable<string> RequestLog => log;

	/// <summary>How this simulated service answers its next request.</summary>
	public SandboxAnswer NextAnswer { get; set; }

	protected SandboxAnswer TakeAnswer()
	{
		var answer = NextAnswer;
		NextAnswer = SandboxAnswer.Right;
		return answer;
	}

	public void AddToLog(string time, string line)
	{
		log.Enqueue($"{time}  {(line.Length > MaxLineLength ? line[..MaxLineLength] + " …" : line)}");
		if (log.Count > MaxLogLines)
			log.Dequeue();
	}

	/// <summary>Returns the log lines for a request.</summary>
	public virtual IEnumerable<string> Describe(string action, SandboxQuery query) => [$"{action} {query}"];

	/// <returns>The reply, or null if the action is unknown</returns>
	public abstract SandboxReply? Handle(string action, SandboxQuery query);
}
