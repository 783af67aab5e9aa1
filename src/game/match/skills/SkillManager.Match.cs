using System.Numerics;
using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Runs skills in the match. Using a skill is a match command. If the command arrives late, the skill catches up on the missed logic frames.
partial class SkillManager
{
	/// <summary>How many skills a player can use per round.</summary>
	public const int MaxUsesPerRound = 2;

	/// <summary>The active skills, in the order of their use. If both players use the same skill, the list contains it twice.</summary>
	readonly List<Skill> _currentSkills = [];

	/// <summary>Skills that the player has bought during the match, until the server confirms the purchase.</summary>
	readonly List<SkillData> pendingPurchases = [];

	/// <summary>Uses the skill in a slot. Each slot has one skill for the shooter and one for the keeper.</summary>
	/// <returns>Whether the request was sent</returns>
	public bool SendUseSkillMsg(int groovePos)
	{
		var isShooting = Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING;
		if (Array.Find(grooves, g => g?.GroovePos == groovePos) is not { } groove
			|| GetSkillInfo(isShooting ? groove.ShootSkillId : groove.KeepSkillId) is not { } info || !Connection.Instance.IsConnected
			|| IsActive((int)info.SkillId, SkillUser.MyPlayer))
			return false;
		// If the player uses a skill that they don't own, the server immediately sells them a bundle of it. Check that they can afford it.
		if (info.OwnedCount < 1 && GetServerSkill(info.SkillId)?.SkillData is { } price && DataCenter.Instance.MyPlayerMsg?.BasicData is { } me)
		{
			if (me.Diamond < price.PriceDiamond + pendingPurchases.Sum(static p => p.PriceDiamond)
				|| me.CoinCount < price.PriceCoin + pendingPurchases.Sum(static p => p.PriceCoin))
				return false;
			pendingPurchases.Add(price);
		}

		UseSkillMsg use = new()
		{
			GroovePos = groovePos,
			SkillId = (int)info.SkillId,
			SkillLevel = info.SkillLevel,
			PlayerId = (int)DataCenter.Instance.MyId,
		};
		Game.Instance.SendExternalMsg(use);
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			PVEServer.Instance.RequestUseSkill(use);
		return true;
	}

	/// <summary>Whether any skill is active in the match.</summary>
	public bool HasActiveSkills => _currentSkills.Count > 0;

	/// <summary>Whether a player is using this skill in the current round.</summary>
	public bool IsUsingSkill(SkillName skillName)
	{
		foreach (var skill in _currentSkills)
			if (skill.SkillID == (int)skillName)
				return true;
		return false;
	}

	/// <summary>Whether this player is already using the skill. A player can't use the same skill twice at the same time.</summary>
	public bool IsActive(int skill, SkillUser user)
	{
		foreach (var active in _currentSkills)
			if (active.SkillID == skill && active.SkillUser == user)
				return true;
		return false;
	}

	/// <summary>How many skills the local player has used in this round.</summary>
	public int UsedSkillCount
	{
		get
		{
			var used = 0;
			foreach (var skill in _currentSkills)
				used += skill.SkillUser == SkillUser.MyPlayer ? 1 : 0;
			return used;
		}
	}

	/// <summary>
	/// Whether the local player owns another skill that they can use in this round. Called in every logic frame, so it doesn't allocate
	/// memory.
	/// </summary>
	public bool CanUseMore
	{
		get
		{
			if (Game.Instance is not { IsInviteFight_CanUseSkill: true, IsBeginner: false } match)
				return false;

			var hasUsableSkill = false;
			foreach (var groove in grooves)
				if (groove is { GrooveState: GrooveState.Opened }
					&& (match.GameMode == E_GAME_MODE.EGM_SHOOTING ? groove.ShootSkillId : groove.KeepSkillId) is var id)
					hasUsableSkill |= GetSkillInfo(id) is { OwnedCount: > 0 } && !IsActive((int)id, SkillUser.MyPlayer);
			return hasUsableSkill && UsedSkillCount < MaxUsesPerRound;
		}
	}

	/// <summary>Starts a skill.</summary>
	/// <returns>The active skill, or null if the ID is unknown</returns>
	public Skill? UseAbility(int ID, int level, SkillUser skillUser)
	{
		// If the opponent is already using the same skill, create a second instance, because each instance stores the level and the effects for
		// only one player.
		var skill = _currentSkills.Exists(s => s.SkillID == ID) ? GetARawSkill(ID) : GetSkillById(ID);
		if (skill == null)
			return null;
		skill.SkillLevel = level;
		skill.SkillUser = skillUser;
		_currentSkills.Add(skill);
		skill.UseSkill();
		return skill;
	}

	public void OnFixedUpdate()
	{
		for (var i = 0; i < _currentSkills.Count; i++)
			_currentSkills[i].OnFixedUpdate();
	}

	/// <summary>Ends all active skills, the last one first.</summary>
	public void ReleaseSkill()
	{
		pendingPurchases.Clear();
		// Remove each skill from the list before ending it. Otherwise, messages that skills send when they end could reach skills that have
		// already ended.
		while (_currentSkills is [.., var last])
		{
			_currentSkills.RemoveAt(_currentSkills.Count - 1);
			last.Revert();
		}
	}

	void HandleMatchMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpUseSkill:
				HandleUseSkill((UseSkillMsg)message);
				break;
			case OPCODE_GAME.MsgRequestUseSkill when message is ClientInnerMsg request:
				ShowUserEffect(request.Get<uint>("skill_id"));
				break;
			case OPCODE_GAME.MsgPlayRoundAnimation or OPCODE_GAME.MsgGameServerConnectSucess or OPCODE_GAME.MsgConnected
				or OPCODE_GAME.MsgConnectShutdown or OPCODE_GAME.OpOppcancelgame or OPCODE_GAME.MsgReleaseSkill:
				ReleaseSkill();
				break;
			case OPCODE_GAME.MsgShootingResult or OPCODE_GAME.OpYouWin or OPCODE_GAME.OpYouLost:
				ReleaseSkill();
				GameConfigurations.Instance.RevertMyConfigToGlobal();
				GameConfigurations.Instance.RevertOppConfigToGlobal();
				break;
		}
	}

	void HandleUseSkill(UseSkillMsg use)
	{
		if (use.SkillId == 0)
		{
			Log.Error("[Skill Manager] msg skill id is 0!");
			return;
		}
		// After the kick, a skill is too late. In a timed career task, it still helps with the next ball.
		if (Player.GetOppPlayer() is { IsRobot: true } && Ball.GetBall() is { BallState: not BallState.Ready }
			&& !PVEServer.Instance.IsMultiBallMode())
			return;

		var isMine = use.PlayerId == (int)DataCenter.Instance.MyId;
		var user = isMine ? SkillUser.MyPlayer : SkillUser.OppPlayer;
		if (IsActive(use.SkillId, user))
			return;
		var skill = UseAbility(use.SkillId, use.SkillLevel, user);
		if (skill != null)
			CatchUp(skill, use.FrameId);
		if (isMine)
			return;
		// If a shot has to be taken again, its skills start again in logic frame 0. Don't show their names a second time.
		if (skill != null && use.FrameId > 0 && !FrameManager.Instance.FastPlay)
			ShowName($"{DataCenter.Instance.OppPlayerMsg?.BasicData?.Nickname}: {skill.SkillName}");
		ShowStartEffect(Player.GetOppPlayer());
	}

	/// <summary>
	/// Runs the logic frames that a skill of the opponent has missed because of the network delay. Otherwise the skill would affect the shot
	/// in different frames on the two clients.
	/// </summary>
	static void CatchUp(Skill skill, uint startFrame)
	{
		if (Player.GetOppPlayer() is not { IsRobot: false })
			return;
		var clock = FrameManager.Instance;
		for (var framesMissed = Math.Min((long)clock.FrameId - startFrame, clock.FrameRate); framesMissed > 0; framesMissed--)
			skill.OnFixedUpdate();
	}

	internal static void ShowStartEffect(Player? user)
	{
		if (user != null && !FrameManager.Instance.FastPlay)
			Effects.Instance.Play(EffectID.Effect_StartSkill, user.Node.Position);
	}

	// Shows the name and the visual effects of a skill as soon as the local player has pressed its button. The skill itself starts one logic
	// frame later.
	public void ShowUserEffect(uint skillId)
	{
		if (GetSkillById((int)skillId) is not { } skill)
			return;
		ShakeCamera(skill);
		skill.ApplyDefaultUseSkillEffect();
	}

	/// <summary>Shakes the camera and shows the name of the skill.</summary>
	public void ShakeCamera(Skill s)
	{
		const float ShakeTime = 0.2f;
		var cameraType = Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING
			? CameraManager.CameraType.ShootCamera
			: CameraManager.CameraType.KeeperCamera;
		if (CameraManager.Instance?.GetCamera(cameraType) is { } camera)
			Shake(camera.Node, ShakeTime);
		ShowName(s.SkillName);
	}

	static void ShowName(string name)
	{
		if (Assets.Spawn("UIPrefab/SkillNameAni", Canvas.Main?.Node) is not { } banner)
			return;
		foreach (var text in banner.AllBelow<Text>())
			text.Value = name;
		Timer.Register(SkillNameAni.Duration, banner.Destroy);
	}

	static void Shake(Node node, float seconds)
	{
		const float Strength = 0.2f;
		const int Vibrations = 10;
		var originalPosition = node.LocalPosition;
		var lastOffset = Vector3.Zero;
		Tween.Value(0, 1, seconds, t =>
		{
			var offset = t >= 1
				? Vector3.Zero
				: new Vector3(MathF.Sin(t * Vibrations * MathF.Tau / 2), MathF.Cos(t * Vibrations * 2.3f), 0) * Strength * (1 - t);
			node.LocalPosition += offset - lastOffset;
			lastOffset = offset;
		}, node);
	}
}
