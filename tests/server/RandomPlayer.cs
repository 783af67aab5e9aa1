/*
 * Drives one restless client in the simulation, so that others meet opponents who vanish, cancel
 * or challenge them. The simulation calls Update once per step, and about every twelfth call
 * performs one action. Its choices come from the Random that all players share, so an additional
 * draw changes everything that follows for the same seed.
 */
using Zt4Proto;

namespace Tests;

/// <summary>A simulated player who does random things: challenges others, cancels searches, answers invitations and disconnects.</summary>
sealed class RandomPlayer(PlayerSimulation simulation, SimulatedClient client, Random random)
{
	public SimulatedClient Client => client;

	public void Update()
	{
		client.Update();
		if (random.Next(12) == 0)
			ActRandomly();
	}

	void ActRandomly()
	{
		// A drawn action whose condition doesn't hold is skipped without a substitute, so fewer
		// actions happen than are drawn.
		switch (random.Next(14))
		{
			case 0 when client.IsOnline: client.Disconnect(); break;
			case 1 or 2 or 3: client.Reconnect(); break;
			case 4 when client.Match != null: client.LeaveMatch(); break;
			case 5 when client.IsSearching: client.Send(new CancelChallengeMsg()); break;
			case 6 when client.IsSearching: client.ClickPlay(new() { ChallengeType = ChallengeType.ChallengeNormal }); break;
			case 7 when client.IsFree: client.Send(new CancelChallengeMsg()); break;
			case 8 when client.IsFree: client.PlayCareer(); break;
			case 9 when client.IsOnline && client.Match == null: client.OpenHub(); break;
			case 10 when client.IsFree: client.ClickPlay(new() { Room = client.Opponents.LastOrDefault() ?? "" }); break;
			case 11 when client.IsFree && client.Inviter.Length > 0: client.ClickPlay(new() { Room = client.Inviter }); break;
			case 12 when client.IsFree && simulation.PickRandomPlayer(random) is { IsFree: true } other && client != other:
				simulation.Server.StartFriendlyMatch(client.Send, other.Send);
				break;
			case 13 when client.IsFree: client.ClickPlay(); break;
		}
	}
}
