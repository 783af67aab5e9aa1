/*
 * Plays matches in one session until the player has twice come to the hub with no energy and
 * played on anyway. After each match, it compares the client's copy of the player's data with the
 * server's and counts the nodes under each parent path. Since these counts are taken after
 * returning to the hub, they are comparable, and the end of the test uses them to find parents
 * that keep gaining children.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class ManyMatchesTests
{
	/// <summary>
	/// When a pool fills up or a view is cached, the number of child nodes reaches a new maximum a few times. A leak causes new maximums again
	/// and again.
	/// </summary>
	const int MaxNewRecords = 6;

	[Fact]
	public void Playing_until_the_energy_runs_out_causes_no_errors()
	{
		using var game = new GameUnderTest("long-evening");
		game.Register("Ana");
		var id = DataCenter.Instance.MyPlayerMsg!.BasicData.Id;
		Server.Player ServerPlayer() => game.Server.World.Players[id];
		List<Dictionary<string, int>> nodeCounts = [];
		for (var matchesWithoutEnergy = 0; matchesWithoutEnergy < 2;)
		{
			Assert.True(nodeCounts.Count < 30, "the energy never runs out");
			var fans = ServerPlayer().Fans;
			var hasNoEnergy = ServerPlayer().Energy == 0;
			if (hasNoEnergy)
			{
				matchesWithoutEnergy++;
				game.Tap("MatchButton");
				game.Until(() => game.Shows("Win_Energy(Clone)"), "the message that there is no energy left");
				game.ToHub();
				// The energy is read again because it can change while the message is open. Only a
				// match that still starts with none must leave the fans unchanged.
				hasNoEnergy = ServerPlayer().Energy == 0;
			}
			// Matches 3, 6, 9 and so on are not played to win, because the final check needs at
			// least one match that wasn't won.
			game.PlayUntil(game.MatchIsOver, $"the end of match {nodeCounts.Count + 1}", toWin: nodeCounts.Count % 3 != 2);
			game.ToHub();
			var clientData = DataCenter.Instance.MyPlayerMsg!.BasicData;
			Assert.Equal((ServerPlayer().Coins, ServerPlayer().Diamonds, ServerPlayer().Fans, ServerPlayer().Energy),
				(clientData.CoinCount, clientData.Diamond, clientData.Fans, (int)clientData.Energy));
			Assert.True(!hasNoEnergy || ServerPlayer().Fans == fans, "a match without energy has changed the number of fans");
			nodeCounts.Add(World.AllRoots.SelectMany(root => root.Tree()).CountBy(node => node.Parent?.Path ?? "").ToDictionary());
		}

		Nothing.In(game.Errors);
		var record = ServerPlayer().Matches;
		Assert.True(record.Played == nodeCounts.Count && record.Won > 0 && record.Won < record.Played && ServerPlayer().Level > 3,
			$"{record} at level {ServerPlayer().Level}");
		// Counts of 3, 5, 5, 4 and 6 are three records: 3, 5 and 6. A parent that is missing after
		// a match counts as 0, and parents that are gone after the last match are not checked.
		Assert.DoesNotContain(nodeCounts[^1].Keys,
			parent => CountNewRecords(nodeCounts.Select(counts => counts.GetValueOrDefault(parent))) > MaxNewRecords);
	}

	/// <summary>Returns how often a count was higher than all previous ones.</summary>
	static int CountNewRecords(IEnumerable<int> counts) =>
		counts.Aggregate((Most: 0, Records: 0), (sofar, count) => count > sofar.Most ? (count, sofar.Records + 1) : sofar).Records;
}
