using Zt4Proto;

namespace Tests;

/// <summary>A simulated player who does random things: challenges others, cancels searches, answers invitations and disconnects.</summary>
sealed class RandomPlayer(PlayerSimulation town, SimulatedClient guest, Random random)
{
	public SimulatedClient Guest => guest;

	public void Update()
	{
		guest.Update();
		if (random.Next(12) == 0)
			DoAnything();
	}

	void DoAnything()
	{
		switch (random.Next(14))
		{
			case 0 when guest.IsOnline: guest.Disconnect(); break;
			case 1 or 2 or 3: guest.Reconnect(); break;
			case 4 when guest.Match != null: guest.LeaveMatch(); break;
			case 5 when guest.Searches: guest.Send(new CancelChallengeMsg()); break;
			case 6 when guest.Searches: guest.Play(new() { ChallengeType = ChallengeType.ChallengeNormal }); break;
			case 7 when guest.IsFree: guest.Send(new CancelChallengeMsg()); break;
			case 8 when guest.IsFree: guest.PlayCareer(); break;
			case 9 when guest.IsOnline && guest.Match == null: guest.OpenHub(); break;
			case 10 when guest.IsFree: guest.Play(new() { Room = guest.Opponents.LastOrDefault() ?? "" }); break;
			case 11 when guest.IsFree && guest.Inviter.Length > 0: guest.Play(new() { Room = guest.Inviter }); break;
			case 12 when guest.IsFree && town.AnyRestless(random) is { IsFree: true } other && guest != other:
				town.Server.StartFriendlyMatch(guest.Send, other.Send);
				break;
			case 13 when guest.IsFree: guest.Play(); break;
		}
	}
}
