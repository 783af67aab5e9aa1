namespace Server;

/// <summary>One partner, as the sandbox plays him. Games ask for a deed by its name, with words as they stand in the address.</summary>
abstract class SandboxPartner(string name)
{
	const int MaxLogLines = 200, MaxLineLength = 500;

	readonly Queue<string> heard = [];

	/// <summary>As in the settings and in the address.</summary>
	public string Name => name;

	/// <summary>What games have said last, the newest at the end.</summary>
	public IEnumerable<string> RequestLog => heard;

	/// <summary>The first deed that can go wrong takes it; the next one is right again.</summary>
	public SandboxAnswer NextAnswer { get; set; }

	protected SandboxAnswer TakeAnswer()
	{
		var answer = NextAnswer;
		NextAnswer = SandboxAnswer.Right;
		return answer;
	}

	public void AddToLog(string time, string what)
	{
		heard.Enqueue($"{time}  {(what.Length > MaxLineLength ? what[..MaxLineLength] + " …" : what)}");
		if (heard.Count > MaxLogLines)
			heard.Dequeue();
	}

	/// <summary>The lines that the page shows of a call.</summary>
	public virtual IEnumerable<string> Describe(string deed, SandboxQuery words) => [$"{deed} {words}"];

	/// <returns>What he answers; null for a deed that he does not know.</returns>
	public abstract SandboxReply? Handle(string deed, SandboxQuery words);
}
