using Zt4Proto;

namespace Server;

sealed class CollectTask : Handler<GetTaskReward>
{
	protected override void Handle(Session session, GetTaskReward request)
	{
		var player = session.Player;
		// This response opens the target game, in which the player shoots balls at targets to win rewards.
		if (World.Tasks.Collect(player, request.TaskIndex) || player.Tasks.Game.Balls > 0)
			session.Send(new GetTaskReward
			{
				GoldCount = player.Tasks.Game.Balls,
				MaxStadium = player.Stadium,
				TaskId = request.TaskId,
				TaskIndex = request.TaskIndex,
			});
		session.Send(World.Tasks.PlayerTasks(player));
	}
}
