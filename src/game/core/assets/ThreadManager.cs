using System.Collections.Concurrent;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Fetches files on a thread of its own, one after the other. Its notices come on that thread.</summary>
public sealed class ThreadManager : Component
{
	readonly BlockingCollection<(ThreadEvent Event, Action<NotiData> Func)> events = [];

	/// <summary>The one that a scene holds; null, with a word in the log, when none does.</summary>
	public static ThreadManager? Instance
	{
		get
		{
			if (field.Live() == null)
				Log.Error("ThreadManager must on application");
			return field.Live();
		}
		private set;
	}

	protected override void OnCreated() => Instance = this;

	protected override void OnStarted() => new Thread(Work) { IsBackground = true, Name = "files" }.Start();

	public void AddEvent(ThreadEvent ev, Action<NotiData> func) => events.Add((ev, func));

	protected override void OnDestroyed() => events.CompleteAdding();

	void Work()
	{
		foreach (var (job, func) in events.GetConsumingEnumerable())
			try
			{
				switch (job.msg.Opcode)
				{
					case OPCODE_GAME.MsgThreadUpdateExtract:
						func(new("extract", null));
						break;
					case OPCODE_GAME.MsgThreadUpdateDowndload:
						Download(job.msg.Get<string>("URL")!, job.msg.Get<string>("DownFile")!, func);
						break;
				}
			}
			catch (Exception e)
			{
				Log.Error(e, "A job for files");
			}
	}

	// The file takes its name only when all of it is there.
	static void Download(string url, string file, Action<NotiData> func)
	{
		using HttpClient web = new();
		using var answer = web.Send(new(HttpMethod.Get, url), HttpCompletionOption.ResponseHeadersRead);
		answer.EnsureSuccessStatusCode();
		var draft = file + ".part";
		using (var from = answer.Content.ReadAsStream())
		using (var to = File.Create(draft))
		{
			var began = Clock.Provider.GetTimestamp();
			var buffer = new byte[1 << 16];
			for (int count; (count = from.Read(buffer)) > 0;)
			{
				to.Write(buffer, 0, count);
				func(new("prograss", FormattableString.Invariant($"{to.Length / 1024.0 / Math.Max(Clock.Provider.GetElapsedTime(began).TotalSeconds, 0.001):0.00} kb/s")));
			}
		}
		File.Move(draft, file, overwrite: true);
		func(new("download", file));
	}
}
