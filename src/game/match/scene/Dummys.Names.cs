/*
 * Ties anchors to the names of the nodes that mark them. GetDummyTransform takes an enum value and
 * passes it to NameOf, which returns the text from otherNames or, without an entry, the name of
 * the enum value itself. GetDummyByStr also parses these names out of text, so renaming a value
 * can break text lookups as well as the node search. A value whose node has another name, such as
 * one with spaces, needs an entry in otherNames, otherwise the search looks for the wrong node.
 */
namespace ZT4.Client;

partial class Dummys
{
	/// <summary>The anchors: named positions in scenes and models, for example of the ball, a camera or a hand.</summary>
	public enum DummyType
	{
		CenterNet, GoalLine, DummyBall, DummyBody, DummyBoot, DummyGK,
		DummyGKFineshed00, DummyGlove, DummyGoalArea0, DummyGoalArea1, DummyHair, DummySkelHead,
		DummyNet, DummyPlayerIntoFight, DummyPlayerIntro1, DummyPlayerIntro2, DummyPlayerLose, DummyPlayerMainMenu,
		DummyPlayerMainMenu1, DummyPlayerWin, DummyShootGKSide, DummyShootL, DummyStFinished00, DummyTomato,
		DummyDownArrow, ChallengePlayer, Player1Pos, Player2Pos, Player3Pos, Player4Pos,
		/// <summary>
		/// Keep the order from here to DummyShootGkSide10: each spot takes four consecutive values.
		/// Initial calculates the anchors of the first five spots as first + spot * 4, so
		/// DummyBall1 (31) plus 4 * 4 gives 47, which is DummyBall5. Inserting, removing or moving
		/// a value inside this run would make it look up other anchors without any error.
		/// </summary>
		DummyShoot1, DummyBall1, DummyShootCamera1, DummyShootGkSide1, DummyShoot2, DummyBall2,
		DummyShootCamera2, DummyShootGkSide2, DummyShoot3, DummyBall3, DummyShootCamera3, DummyShootGkSide3,
		DummyShoot4, DummyBall4, DummyShootCamera4, DummyShootGkSide4, DummyShoot5, DummyBall5,
		DummyShootCamera5, DummyShootGkSide5, DummyShoot6, DummyBall6, DummyShootCamera6, DummyShootGkSide6,
		DummyShoot7, DummyBall7, DummyShootCamera7, DummyShootGkSide7, DummyShoot8, DummyBall8,
		DummyShootCamera8, DummyShootGkSide8, DummyShoot9, DummyBall9, DummyShootCamera9, DummyShootGkSide9,
		DummyShoot10, DummyBall10, DummyShootCamera10, DummyShootGkSide10, DummyGoalNet, DummyShootCamera,
		DummyCenter, DummyPlayerWallLeft, DummyPlayerWallRight, DummyGoalAwardRegion, DummyKeeperCamera, DummyGoal,
		/// <summary>
		/// DummyHand and Bip01RHand both stand for the node "Bip01 R Hand", but a search without a
		/// parent caches them as separate entries.
		/// </summary>
		DummyCourt, DummyHand, DummyBallBottom, DummyDrinkHide, DummySkelBoot, DummyFanLeft,
		DummyFanRight, DummyEffectEmitter, Bip01LHand, Bip01RHand, Bip01LFoot, Bip01RFoot,
		GoalNetParent, DummyHead, DummyRToeNub, Dummy_GoalFireWork, Dummy_Bip01Spine1, Dummy_idle_ball,
		/// <summary>
		/// SkepHead finds "Bip01 Head" through otherNames, and DummyHead finds "Dummy_head".
		/// DummySkelHead has no entry, so its node must carry exactly that name.
		/// </summary>
		SkepHead, DummyLeft, DummyRight, DummyLeftIcon, DummyRightIcon, DunmLotteryColorBar,
		Dummy_OrdinarySparkPos, Dummy_GemSparkPos, Dummy_ShootPVE, Dummy_BallPVE, Dummy_ShootCameraPVE, Dummy_SportsBag,
	}

	/// <summary>
	/// The names of the nodes that mark the anchors (named positions). If an anchor isn't listed here, its node has the same name as its <see
	/// cref="DummyType"/> value.
	/// </summary>
	static readonly Dictionary<DummyType, string> otherNames = new()
	{
		[DummyType.DummyBall] = "Dummy_ball",
		[DummyType.DummyBody] = "Dummy_body",
		[DummyType.DummyBoot] = "Dummy_boot",
		[DummyType.DummyGK] = "Dummy_gk",
		[DummyType.DummyGKFineshed00] = "Dummy_gk_finished00",
		[DummyType.DummyGlove] = "Dummy_glove",
		[DummyType.DummyGoalArea0] = "Dummy_goalarea_0",
		[DummyType.DummyGoalArea1] = "Dummy_goalarea_1",
		[DummyType.DummyHair] = "Dummy_hair",
		[DummyType.DummyNet] = "goalnet-new",
		[DummyType.DummyPlayerIntoFight] = "Dummy_player_into_fight",
		[DummyType.DummyPlayerIntro1] = "Dummy_player_intro1",
		[DummyType.DummyPlayerIntro2] = "Dummy_player_intro2",
		[DummyType.DummyPlayerLose] = "Dummy_player_lose",
		[DummyType.DummyPlayerMainMenu] = "Dummy_player_main_menu",
		[DummyType.DummyPlayerMainMenu1] = "Dummy_player_main_menu_1",
		[DummyType.DummyPlayerWin] = "Dummy_player_win",
		[DummyType.DummyShootGKSide] = "Dummy_shoot_gkside",
		[DummyType.DummyShootL] = "Dummy_shoot_l",
		[DummyType.DummyStFinished00] = "Dummy_st_finished00",
		[DummyType.DummyTomato] = "Dummy_tomato",
		[DummyType.DummyGoalNet] = "goalnet",
		[DummyType.DummyCenter] = "Dummy_centre",
		[DummyType.DummyGoal] = "Goal",
		[DummyType.DummyCourt] = "Court",
		[DummyType.DummyHand] = "Bip01 R Hand",
		[DummyType.DummySkelBoot] = "Bip01 Footsteps",
		[DummyType.DummyEffectEmitter] = "effect_emitter",
		[DummyType.Bip01LHand] = "Bip01 L Hand",
		[DummyType.Bip01RHand] = "Bip01 R Hand",
		[DummyType.Bip01LFoot] = "Bip01 L Foot",
		[DummyType.Bip01RFoot] = "Bip01 R Foot",
		[DummyType.DummyHead] = "Dummy_head",
		[DummyType.DummyRToeNub] = "Bip01 R Toe0Nub",
		[DummyType.Dummy_Bip01Spine1] = "Bip01 Spine1",
		[DummyType.SkepHead] = "Bip01 Head",
		[DummyType.DummyLeft] = "Dummy_left",
		[DummyType.DummyRight] = "Dummy_right",
		[DummyType.DummyLeftIcon] = "Dummy_LeftIcon",
		[DummyType.DummyRightIcon] = "Dummy_RightIcon",
		[DummyType.DunmLotteryColorBar] = "Dummy_LotteryColorBar",
	};
}
