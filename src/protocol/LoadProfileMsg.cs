using Google.Protobuf.Collections;

namespace Zt4Proto;

/// <summary>
/// The message with a player's profile. The client also stores profiles in this form, and updates individual fields when the server sends
/// changes.
/// </summary>
partial class LoadProfileMsg
{
	/// <summary>The tutorial that the player is in. This field is currently unused, and it's never sent.</summary>
	public E_TUTORIAL_TYPE TutorialType;

	public static void GenPPBitMask(ref uint mask, PLAYER_DATA field) => mask |= 1u << (int)field;

	public bool HaveSetData(uint mask, PLAYER_DATA field) => (mask & 1u << (int)field) != 0;

	/// <summary>
	/// Updates this profile with the received data. The bit mask selects the fields to copy; the player's id is always copied.
	/// </summary>
	/// <returns>
	/// The fields that have changed. Fields with several values, such as the equipment, are included whenever they are received
	/// </returns>
	public List<PLAYER_DATA> SetPlayerData(PlayerData playerData, uint mask)
	{
		var profile = BasicData ??= new();
		List<PLAYER_DATA> changed = [];
		profile.Id = playerData.Id;

		if (Changes(PLAYER_DATA.PpNickname, profile.Nickname != playerData.Nickname))
			profile.Nickname = playerData.Nickname;
		if (Changes(PLAYER_DATA.PpPveEnergy, profile.PveEnergy != playerData.PveEnergy))
			profile.PveEnergy = playerData.PveEnergy;
		if (Changes(PLAYER_DATA.PpNation, profile.Nation != playerData.Nation))
			profile.Nation = playerData.Nation;
		if (Changes(PLAYER_DATA.PpHeadicon, profile.HeadIcon != playerData.HeadIcon))
			profile.HeadIcon = playerData.HeadIcon;
		if (Changes(PLAYER_DATA.PpEnergy, profile.Energy != playerData.Energy))
			profile.Energy = playerData.Energy;
		if (Changes(PLAYER_DATA.PpDailyAward, profile.DailyAwards != (object)playerData.DailyAwards))
			profile.DailyAwards = playerData.DailyAwards;
		if (Changes(PLAYER_DATA.PpEquipments, true))
		{
			profile.BaseAppearance = playerData.BaseAppearance;
			Refill(profile.EquipDatas, playerData.EquipDatas);
			profile.EquipedCostume = playerData.EquipedCostume;
			Refill(profile.EquipedJersey, playerData.EquipedJersey);
		}
		// The client doesn't need the Facebook id itself, so it always stores 0. Each id that the server sends therefore counts as a change.
		if (Changes(PLAYER_DATA.PpFacebookid, profile.FacebookId != playerData.FacebookId))
			profile.FacebookId = 0;
		if (Changes(PLAYER_DATA.PpFans, profile.Fans != playerData.Fans))
			profile.Fans = playerData.Fans;
		if (Changes(PLAYER_DATA.PpIsRobot, profile.IsRobot != playerData.IsRobot))
			profile.IsRobot = playerData.IsRobot;
		if (HaveSetData(mask, PLAYER_DATA.PpIsRobot))
			profile.RobotGrade = playerData.RobotGrade;
		if (Changes(PLAYER_DATA.PpGender, profile.Gender != playerData.Gender))
			profile.Gender = playerData.Gender;
		if (Changes(PLAYER_DATA.PpCoin, profile.CoinCount != playerData.CoinCount))
			profile.CoinCount = playerData.CoinCount;
		if (Changes(PLAYER_DATA.PpDiamond, profile.Diamond != playerData.Diamond))
			profile.Diamond = playerData.Diamond;
		if (Changes(PLAYER_DATA.PpEnergyDaoju, profile.EnergyDaoju != playerData.EnergyDaoju))
			profile.EnergyDaoju = playerData.EnergyDaoju;
		if (Changes(PLAYER_DATA.PpPingLevel, profile.PingLevel != playerData.PingLevel || profile.IsOnline != playerData.IsOnline))
		{
			profile.PingLevel = playerData.PingLevel;
			profile.IsOnline = playerData.IsOnline;
		}
		if (Changes(PLAYER_DATA.PpEnergyRemainTime, profile.EnergyRemainTime != playerData.EnergyRemainTime))
			profile.EnergyRemainTime = playerData.EnergyRemainTime;
		if (Changes(PLAYER_DATA.PpLastCartasLevelid, profile.LastCartasLevelId != playerData.LastCartasLevelId))
			profile.LastCartasLevelId = playerData.LastCartasLevelId;
		if (Changes(PLAYER_DATA.PpCurrentCartasLevelid, profile.CurrentCartaslevelId != playerData.CurrentCartaslevelId))
			profile.CurrentCartaslevelId = playerData.CurrentCartaslevelId;
		if (Changes(PLAYER_DATA.PpAttributes, profile.Attributes != (object)playerData.Attributes))
			profile.Attributes = playerData.Attributes;
		if (Changes(PLAYER_DATA.PpGooglegamesid, profile.GooglegamesId != playerData.GooglegamesId))
			profile.GooglegamesId = playerData.GooglegamesId;
		if (Changes(PLAYER_DATA.PpGamecenterid, profile.GamecenterId != playerData.GamecenterId))
			profile.GamecenterId = playerData.GamecenterId;
		if (Changes(PLAYER_DATA.PpChangleRemainTimes, profile.ChangleRemainTimes != playerData.ChangleRemainTimes))
			profile.ChangleRemainTimes = playerData.ChangleRemainTimes;
		if (Changes(PLAYER_DATA.PpInviteFightTimes, profile.InviteFightRemainTimes != playerData.InviteFightRemainTimes))
			profile.InviteFightRemainTimes = playerData.InviteFightRemainTimes;
		if (Changes(PLAYER_DATA.PpStaiumLv, profile.StadiumLv != playerData.StadiumLv))
			profile.StadiumLv = playerData.StadiumLv;
		if (Changes(PLAYER_DATA.PpProvince, profile.Province != playerData.Province))
			profile.Province = playerData.Province;
		return changed;

		bool Changes(PLAYER_DATA field, bool differs)
		{
			if (!differs || !HaveSetData(mask, field))
				return false;

			changed.Add(field);
			return true;
		}
	}

	static void Refill<T>(RepeatedField<T> list, RepeatedField<T> incoming)
	{
		if (ReferenceEquals(list, incoming))
			return;

		list.Clear();
		list.AddRange(incoming);
	}
}
