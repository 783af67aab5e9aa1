using System.Globalization;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Places a wall of up to five players between the ball and the goal. Both clients choose the same random positions.</summary>
public sealed class PlayerWallGenerater : MonoBase, IObstacle
{
	const string Model = "GamePlay/PlayerWall";

	/// <summary>The distance from the start of the run-up to the wall, in metres. The ball is about 7 metres from the wall.</summary>
	const float DistanceToShooter = 9.15f;

	/// <summary>The players in the wall jump if the ball is at least this close and this high, in metres.</summary>
	const float _playerAnimationDistance = 1.8f, _playerAnimationMinHeight = 1;

	readonly List<WallPlayer> _playerWallList = [];
	readonly List<int> _randomList = [];
	Random _random = new(0);

	public void Generate(SkillGrowthData growthData)
	{
		_random = new(ThrowItem.SharedSeed);
		var count = int.Parse(growthData.param1, CultureInfo.InvariantCulture);
		for (var i = 0; i < count; i++)
		{
			if (!Enum.TryParse<Etype>($"PlayerWall{i + 1}", out var type) || ObjectPool.Instance.Pop(Model) is not { } model)
				throw new InvalidDataException($"A wall can't have {count} players");
			model.Active = true;
			var wallPlayer = model.GetOrAdd<WallPlayer>();
			wallPlayer.PlayerType = type;
			EntityManager.Instance.RegisterEntity(wallPlayer);
			_playerWallList.Add(wallPlayer);

			var slot = i == 0 || i == 1 && count > 2 ? RandomSlot() : AdjacentSlot();
			_randomList.Add(slot);
			Place(wallPlayer, slot);
			wallPlayer.SetAnimationClip(AnimationId.FreeKickWallWait);
		}
		_randomList.Clear();
	}

	int RandomSlot()
	{
		int slot;
		do
			slot = _random.Next(-3, 4);
		while (_randomList.Contains(slot));
		return slot;
	}

	/// <summary>Returns a free position next to another player in the wall.</summary>
	int AdjacentSlot()
	{
		while (true)
		{
			var neighbour = _randomList[_random.Next(0, _randomList.Count)];
			var toRight = _random.Next(0, 2) == 1;
			if (toRight ? neighbour > 1 : neighbour < -1)
				continue;
			var slot = toRight ? neighbour + 1 : neighbour - 1;
			if (!_randomList.Contains(slot))
				return slot;
		}
	}

	/// <param name="slot">How far the player in the wall stands to the side of the line between the shooter and the keeper, in metres</param>
	static void Place(WallPlayer wallPlayer, int slot)
	{
		var keeper = Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)?.Position ?? Vector3.Zero;
		var shooter = Dummys.Instance.GetDummyTransform(Player.GetShooter()!.DummyType)?.Position ?? Vector3.Zero;
		var offset = shooter - keeper;
		var side = Vector3.Normalize(Vector3.Cross(offset, Vector3.UnitY));
		var position = (shooter - offset.ResetY() * (DistanceToShooter / offset.Length()) + side.ResetY() * slot).ResetY();
		wallPlayer.SetPosition(CoordinateSysExt.ToMyVector3(position));
		wallPlayer.SetRotation(Rotations.Look(shooter - position));
	}

	public override void OnFixedUpdate()
	{
		if (Ball.GetBall() is not { } ball)
			return;
		var ballPosition = CoordinateSysExt.ToEngineVector3(ball.GetPosition());
		foreach (var wallPlayer in _playerWallList)
		{
			if (ball.Node.Position.Y >= _playerAnimationMinHeight && wallPlayer.CurrentAnimationId != AnimationId.FreeWallJump
				&& Vector3.Distance(wallPlayer.GetDummyPos(Dummys.DummyType.DummyCenter), ballPosition) <= _playerAnimationDistance)
				wallPlayer.SetAnimationClip(AnimationId.FreeWallJump);
			wallPlayer.UpdateAnimator(Time.DeltaTimeS);
			wallPlayer.LookAt(ballPosition);
		}
	}

	public void ReciveMessage(IMessage message)
	{
	}

	public void Clear()
	{
		foreach (var wallPlayer in _playerWallList)
		{
			EntityManager.Instance.RemoveEntityIfExsit(wallPlayer);
			ObjectPool.Instance.Push(Model, wallPlayer.Node);
		}
		_playerWallList.Clear();
		_randomList.Clear();
	}
}
