using Google.Protobuf;
using Zt4Proto;
using ZT4.Client;

namespace Tests.Match;

public class RobotShotTests
{
	// The solver gives a robot whose speed is too low for the ball's gravity nothing but high, bouncing lobs.
	[Theory]
	[InlineData(1u, 10, 1100, 1400, 0, 5)]
	[InlineData(50u, 95, 750, 1050, 25, 41)]
	public void Robots_shoot_so_that_a_person_can_react_and_good_ones_harder_and_with_more_curl(uint grade, int power, int leastMs, int mostMs, int leastBent, int mostBent)
	{
		using var pitch = new Pitch();
		Game.Instance.IsBeginner = false;
		pitch.StartRound(iKeep: true);
		pitch.Me.SetPosition(0, 0, 0);
		pitch.Opponent.Profile.BasicData.RobotGrade = grade;
		pitch.Opponent.ApplyAttributes(new() { Power = power }, GameConfigurations.Instance.SetOppBaseConfig, true);
		var line = new Line();
		var robot = new VirtualClient(line);
		robot.ReciveMessage(new StartShootingMsg());

		while (line.Shots.Count < 41)
		{
			robot.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
			for (var before = line.Shots.Count; line.Shots.Count == before; robot.OnUpdate())
				FrameManager.Instance.OnFixUpdate();
		}
		Assert.InRange(line.Shots.Count(static s => s.RotSpeed != 0), leastBent, mostBent);
		var flights = line.Shots.Select(shot =>
		{
			pitch.Shoot(shot);
			return pitch.Frames * 33;
		}).Order().ToArray();

		Assert.InRange(flights[flights.Length / 2], leastMs, mostMs);
	}

	sealed class Line : IServer
	{
		public List<SShootingParams> Shots { get; } = [];

		public void ReceiveOppMsg(IMessage message)
		{
			if (message is SyncShootingCmdMsg shot)
				Shots.Add(shot.BallParams);
		}
	}
}
