using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

/// <summary>Steps that several tests about skills have in common.</summary>
static class SkillSteps
{
	/// <summary>Unlocks all stadiums and skill slots, and gives the player enough money.</summary>
	public static void UnlockEverything(this GameUnderTest game) => game.RestartWith(static player =>
	{
		(player.Stadium, player.Coins, player.Diamonds) = (8, 90000, 900);
		(player.Slots[0].ShootSkillId, player.Slots[0].KeepSkillId) = ((uint)SkillName.PowerBall, (uint)SkillName.PlayerWall);
		foreach (var slot in player.Slots)
			slot.GrooveState = GrooveState.Opened;
	});

	/// <summary>Changes the player's data on the server, then restarts the game.</summary>
	public static void RestartWith(this GameUnderTest game, Action<Server.Player> change)
	{
		var id = DataCenter.Instance.MyId;
		Assert.True(game.Server.World.RunRequest("test", () => change(game.Server.World.Players[id])));
		game.Restart();
		game.ToHub();
	}

	/// <summary>Starts a match and waits until the player can shoot.</summary>
	public static void GoToMyShot(this GameUnderTest game)
	{
		game.Tap("MatchButton");
		game.Until(() => FrameManager.Instance.InBattle && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING && game.CanTap("SkillButton"),
			"my shot");
	}

	public static void TapSkill(this GameUnderTest game, SkillName skill) =>
		game.Touch(GameUnderTest.CenterOf(World.All<VC_SkillItem>().First(i => i.Active && i.GetSkillId() == (uint)skill).Node));

	public static void TapSkillButton(this GameUnderTest game, SkillName skill)
	{
		var button = World.All<VC_SkillButton>().First(i => i.Active && i.SkillId == (uint)skill);
		game.Touch(GameUnderTest.CenterOf(button.Node.FindChildRecursive("SkillButton")!));
	}
}
