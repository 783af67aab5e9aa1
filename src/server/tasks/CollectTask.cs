using Zt4Proto;

namespace Server;

sealed class CollectTask : Handler<GetTaskReward>
{
	protected override void Handle(Session session, GetTaskReward request)
	{
		var player = session.Player;
		// This response makes the client open the target game.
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
