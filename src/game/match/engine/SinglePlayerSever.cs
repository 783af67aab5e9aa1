using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Acts as the game server in a practice match. It provides a robot opponent, starts the rounds, keeps the score and ends the match when
/// one side can no longer catch up.
/// </summary>
public sealed class SinglePlayerSever
{
	/// <summary>How many shots each side has in a practice match.</summary>
	internal const int BeginnerRounds = 5;

	const int Me = 0, Robot = 1;

	readonly int[] score = new int[2], shotCounts = new int[2];
	int currShooter, roundCount = BeginnerRounds;

	/// <summary>Handles a match message from the local player.</summary>
	public void ReceiveMsg(IMessage message)
	{
		switch (message)
		{
			case ChallengeMsg:
				SendOpponent();
				break;
			case PlayerIntroFinishedMsg:
				Array.Clear(score);
				Array.Clear(shotCounts);
				currShooter = Robot;
				ContinueMatch();
				break;
			// Wait until the player has finished watching the result before starting the next round.
			case SkipRoundResultAnimation:
				ContinueMatch();
				break;
			case ShootingResultMsg result when currShooter == Me:
				FinishRound(result.IsGoal);
				break;
			case KeepingResultMsg result when currShooter == Robot:
				FinishRound(result.IsGoal);
				break;
		}
	}

	static void SendToGame(IMessage message) => Game.Instance.ReciveMessage(message);

	void FinishRound(bool isGoal)
	{
		if (isGoal)
			score[currShooter]++;
		SendToGame(new RoundFinishedMsg { RoundRet = new() { IsGoal = isGoal, MyScore = (uint)score[Me], OppScore = (uint)score[Robot] } });
	}

	void ContinueMatch()
	{
		roundCount = GetRoundCount();
		if (score[Me] > score[Robot] + ShotsLeft(Robot) || score[Robot] > score[Me] + ShotsLeft(Me))
		{
			// A practice match doesn't change the number of fans.
			var fans = DataCenter.Instance.MyPlayerMsg?.BasicData?.Fans ?? 0;
			SendToGame(score[Me] > score[Robot] ? new YouWinMsg { WinerFans = fans } : new YouLoseMsg { LoserFans = fans });
			return;
		}

		currShooter = 1 - currShooter;
		shotCounts[currShooter]++;
		var spot = Chance.Game.Next(1, 6);
		SendToGame(currShooter == Me ? new StartShootingMsg { ShooterPos = spot } : new StartKeepingMsg { ShooterPos = spot });
	}

	int GetRoundCount() =>
		Game.Instance.IsBeginner ? BeginnerRounds
		: (int?)DataCenter.Instance.GetCurrentStadiumInfo()?.RoundCount ?? roundCount;

	int ShotsLeft(int side) => MatchRule.ShotsLeft(roundCount, shotCounts[side], shotCounts[1 - side]);

	static void SendOpponent()
	{
		SendToGame(new PushPlayerDataMsg
		{
			Data = new()
			{
				IsRobot = true,
				RobotGrade = 1,
				Nickname = "Tilda",
				Gender = "female",
				HeadIcon = "Icon_AvatarFemale2",
				Nation = DataCenter.Instance.MyPlayerMsg?.BasicData?.Nation ?? "",
				Fans = 10000,
				EnergyRemainTime = 2000,
				Attributes = new(),
				// Give the robot a fixed face. Otherwise, each of its portraits would show a different one.
				BaseAppearance = new()
				{
					SkinColor = 20702,
					HairDecorate = 20829,
					Eyes = 20903,
					EyesDecorate = 21001,
					Mouth = 21103,
					Beard = 21201,
					FaceTattoo = 21301,
				},
				EquipedJersey = { new JerseyRecord { JerseyId = 60202 }, new JerseyRecord { JerseyId = 61202 } },
			},
			PushMask = Mask(PLAYER_DATA.PpEquipments, PLAYER_DATA.PpIsRobot, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpEnergyRemainTime, PLAYER_DATA.PpFans,
				PLAYER_DATA.PpGender, PLAYER_DATA.PpHeadicon, PLAYER_DATA.PpNickname, PLAYER_DATA.PpNation, PLAYER_DATA.PpAttributes),
		});
		SendToGame(new PushPlayerDataMsg
		{
			Data = new()
			{
				Id = 1,
				Attributes = new()
				{
					Power = 10,
					Reaction = 50,
					Accuracy = 80,
					LeftCurl = 50,
					RightCurl = 50,
					Elevation = 20,
					Diving = 30,
					BallHolding = 50,
					Endurance = 70,
					PassionIncrease = 5,
				},
			},
			PushMask = Mask(PLAYER_DATA.PpAttributes),
		});
		Timer.Register(2, static () => SendToGame(new StartGameMsg { HomeType = HomeType.Home, InviteFightCanUseSkill = true }));
	}

	static uint Mask(params ReadOnlySpan<PLAYER_DATA> fields)
	{
		var mask = 0u;
		foreach (var field in fields)
			LoadProfileMsg.GenPPBitMask(ref mask, field);
		return mask;
	}
}
