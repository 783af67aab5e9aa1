using Zt4Proto;

namespace ZT4.Client;

// Converts a player's attributes, such as power and accuracy, to the tuning values of the match.
partial class Player
{
	FinalAttr Attributes => IsMyPlayer() ? DataCenter.Instance.MyAttributes : DataCenter.Instance.OppAttributes;

	/// <summary>
	/// Calculates the player's abilities in the match from their attributes. For example, power determines the maximum speed of their shots.
	/// </summary>
	public void RecalBaseAbilities() => ApplyAttributes(Attributes,
		IsMyPlayer() ? GameConfigurations.Instance.SetMyBaseConfig : GameConfigurations.Instance.SetOppBaseConfig, true);

	/// <summary>
	/// Resets the abilities of both players, such as their maximum ball speed, and calculates them from their attributes. Call this at the
	/// start of a match and after a reconnect.
	/// </summary>
	public static void ApplyAttributesOfBothPlayers()
	{
		GameConfigurations.Instance.RevertMyConfigToGlobal();
		GameConfigurations.Instance.RevertOppConfigToGlobal();
		GetMyPlayer()?.RecalBaseAbilities();
		GetOppPlayer()?.RecalBaseAbilities();
	}

	/// <summary>
	/// Recalculates derived tuning values, such as the maximum ball speed. Call this after a skill or a career bonus has changed the values
	/// that they depend on.
	/// </summary>
	public void RecalEnhancedAbiliteis() => ApplyAttributes(Attributes, SetConfig, false);

	public void ApplyAttributes(FinalAttr myAttributes, Action<string, object> SetConfig, bool needRemapAttributes)
	{
		if (needRemapAttributes)
		{
			SetConfig("Stat_Power", (float)myAttributes.Power);
			SetConfig("Stat_Reaction", (float)myAttributes.Reaction);
			SetConfig("Stat_Accuracy", (float)myAttributes.Accuracy);
			SetConfig("Stat_Curve", (float)myAttributes.LeftCurl);
			SetConfig("Stat_RightCurl", (float)myAttributes.RightCurl);
			SetConfig("Stat_Elevation", (float)myAttributes.Elevation);
			SetConfig("Stat_Sidestep", (float)myAttributes.SideStep);
			SetConfig("Stat_Diving", (float)myAttributes.Diving);
			SetConfig("Stat_Defense", (float)myAttributes.BallHolding);
			SetConfig("Stat_Endurance", (float)myAttributes.Endurance);
			SetConfig("Stat_PassionIncrease", (float)myAttributes.PassionIncrease);
			SetConfig("Stat_Agility", (float)myAttributes.InitialPassion);
		}

		float agility = Stat("Agility"), diving = Max("Diving"), reaction = Stat("Reaction");
		SetConfig("Att_BallSpeed_Max", Interpolate(BaseGlobal("BallSpeedMin"), BaseGlobal("BallSpeedMax"), Stat("Power") / Max("Power")));
		float minSwingSpeed = BaseGlobal("BasicSwingSpeed"), maxSwingSpeed = BaseGlobal("ArrowSwingSpeedMax");
		SetConfig("ArrowSwingSpeed", Math.Clamp(minSwingSpeed + maxSwingSpeed * (NeededReaction(reaction) - reaction) / Max("Reaction")
			+ BaseGlobal("ArrowSwingExAngleMax") * DataCenter.Instance.MyTiredValue / BaseGlobal("TiredValueMax"),
			minSwingSpeed, Math.Max(minSwingSpeed, maxSwingSpeed)));
		SetConfig("PowerTooHighSkewingAngle",
			Interpolate(BaseGlobal("SkewingAngleMax"), BaseGlobal("SkewingAngleMin"), Stat("Accuracy") / Max("Accuracy")));
		SetConfig("MaxHorLeftAcc", Interpolate(CurrentGlobal("LeftCurlMin"), BaseGlobal("LeftCurlMax"), Stat("Curve") / Max("Curve")));
		SetConfig("MaxHorRightAcc",
			Interpolate(CurrentGlobal("RightCurlMin"), BaseGlobal("RightCurlMax"), Stat("RightCurl") / Max("RightCurl")));
		SetConfig("maxElevationAngle",
			Interpolate(BaseGlobal("ElevationMin"), BaseGlobal("ElevationMax"), Stat("Elevation") / Max("Elevation")));
		SetConfig("minElevationAngle", BaseGlobal("ElevationMin"));

		const float SecondsPerStep = 0.6f;
		var stepLength = Interpolate(CurrentGlobal("SideStepSpeedMin"), BaseGlobal("SideStepSpeedMax"), Stat("Sidestep") / Max("Sidestep"));
		stepLength *= GetConfig<float>("StepFactor");
		SetConfig("KeeperMoveSpeed", stepLength / SecondsPerStep);
		SetConfig("KeeperMoveStep", stepLength);
		var leapScale = Interpolate(BaseGlobal("GKLeapingMinScale"), BaseGlobal("GKLeapingMaxScale"), agility / diving);
		SetConfig("Att_LeapingScale", leapScale * GetConfig<float>("ReachFactor"));
		SetConfig("PlayerGravity", Interpolate(BaseGlobal("PlayerGravityMin"), BaseGlobal("PlayerGravityMax"), agility / diving));
		SetConfig("BallLosePercentage", BaseGlobal("BallLosePercentageMax") * (1 - Stat("Defense") / Max("Defense")));
		var inaccuracy = Math.Clamp(1 - reaction / Max("Accuracy"), 0, 1);
		SetConfig("BallOffset", Interpolate(CurrentGlobal("TargetOffsetMin"), CurrentGlobal("TargetOffsetMax"), inaccuracy) / 100);
		var getUpSpeed = Interpolate(CurrentGlobal("AnimationRateMin"), CurrentGlobal("AnimationRateMax"),
			Math.Clamp(agility / Max("Agility"), 0, 1));
		SetConfig("AnimationGetUpSpeed", getUpSpeed);
		SetConfig("KeeperColliderSize", 1);
	}

	// The ranges and maximums of attributes are the same for both players, so always read them from the local player's tuning values.

	static float BaseGlobal(string name) => GameConfigurations.Instance.GetMyBaseConfig<float>("Global_" + name);

	static float CurrentGlobal(string name) => GetMyConfig<float>("Global_" + name);

	static float Max(string stat) => GameConfigurations.Instance.GetMyBaseConfig<float>("Stat_Max" + stat);

	float Stat(string stat) => GetConfig<int>("Stat_" + stat);

	// Don't clamp the attribute, because skills can raise it above its normal maximum.
	static float Interpolate(float min, float max, float share) => min + (max - min) * share;

	/// <summary>
	/// Returns how high a player's reaction attribute must be for a steady aim in the current stadium. In career mode and the tutorial, any
	/// value is high enough, so the player's own value is returned.
	/// </summary>
	static float NeededReaction(float ownReaction) =>
		Game.Instance.GameType is GAME_TYPE.GAME_PVE or GAME_TYPE.GAME_GUID
			? ownReaction
			: DataCenter.Instance.GetCurrentStadiumInfo()?.ReactionNeeded ?? ownReaction;
}
