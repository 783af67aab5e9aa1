using Zt4Proto;

namespace Server;

sealed class CollectTask : Handler<GetTaskReward>
{
	protected override void Handle(Session session, GetTaskReward ask)
	{
		var player = session.Player;
		World.Tasks.Collect(player, ask.TaskIndex);
		session.Send(new GetTaskReward
		{
			GoldCount = player.Tasks.Game.Balls,
			MaxStadium = player.Stadium,
			TaskId = ask.TaskId,
			TaskIndex = ask.TaskIndex,
		});
		session.Send(World.Tasks.Own(player));
	}
}
