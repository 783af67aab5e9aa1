using Google.Protobuf.Collections;
using Zt4Proto;

namespace Server;

/// <summary>Counts per day how often players use each button.</summary>
sealed class CountClicks : Handler<ClickStatisticsMsg>
{
	const int MaxButtonsPerMessage = 50, MaxNameLength = 64;

	/// <summary>
	/// The maximum number of different buttons whose clicks are counted per day. Otherwise, modified clients could fill the database with
	/// invented button names.
	/// </summary>
	const int MaxNamesPerDay = 1000;

	const int MaxNewNamesPerPlayer = 100;

	protected override void Handle(Session session, ClickStatisticsMsg message)
	{
		foreach (var (button, count) in message.ButtonClickCount.Take(MaxButtonsPerMessage))
			if (button.Length <= MaxNameLength)
				Add(World.Day, button, Math.Min(count, 10000), World.DailyCounters(session.Player));
	}

	void Add(long day, string button, uint count, MapField<string, int> today)
	{
		const string New = "new buttons";
		if (World.Store.Change("UPDATE click SET count = count + $3 WHERE day = $1 AND button = $2", day, button, count) == 0
			&& (today[New] = today.GetValueOrDefault(New) + 1) <= MaxNewNamesPerPlayer)
			World.Store.Change($"""
				INSERT INTO click (day, button, count) SELECT $1, $2, $3
				WHERE (SELECT count(*) FROM click WHERE day = $1) < {MaxNamesPerDay}
				""", day, button, count);
	}
}
