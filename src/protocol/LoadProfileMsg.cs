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
		var mine = BasicData ??= new();
		List<PLAYER_DATA> changed = [];
		mine.Id = playerData.Id;

		if (Changes(PLAYER_DATA.PpNickname, mine.Nickname != playerData.Nickname))
			mine.Nickname = playerData.Nickname;
		if (Changes(PLAYER_DATA.PpPveEnergy, mine.PveEnergy != playerData.PveEnergy))
			mine.PveEnergy = playerData.PveEnergy;
		if (Changes(PLAYER_DATA.PpNation, mine.Nation != playerData.Nation))
			mine.Nation = playerData.Nation;
		if (Changes(PLAYER_DATA.PpHeadicon, mine.HeadIcon != playerData.HeadIcon))
			mine.HeadIcon = playerData.HeadIcon;
		if (Changes(PLAYER_DATA.PpEnergy, mine.Energy != playerData.Energy))
			mine.Energy = playerData.Energy;
		if (Changes(PLAYER_DATA.PpDailyAward, mine.DailyAwards != (object)playerData.DailyAwards))
			mine.DailyAwards = playerData.DailyAwards;
		if (Changes(PLAYER_DATA.PpEquipments, true))
		{
			mine.BaseAppearance = playerData.BaseAppearance;
			Refill(mine.EquipDatas, playerData.EquipDatas);
			mine.EquipedCostume = playerData.EquipedCostume;
			Refill(mine.EquipedJersey, playerData.EquipedJersey);
		}
		// The client doesn't need the Facebook id itself, so it always stores 0. Each id that the server sends therefore counts as a change.
		if (Changes(PLAYER_DATA.PpFacebookid, mine.FacebookId != playerData.FacebookId))
			mine.FacebookId = 0;
		if (Changes(PLAYER_DATA.PpFans, mine.Fans != playerData.Fans))
			mine.Fans = playerData.Fans;
		if (Changes(PLAYER_DATA.PpIsRobot, mine.IsRobot != playerData.IsRobot))
			mine.IsRobot = playerData.IsRobot;
		if (HaveSetData(mask, PLAYER_DATA.PpIsRobot))
			mine.RobotGrade = playerData.RobotGrade;
		if (Changes(PLAYER_DATA.PpGender, mine.Gender != playerData.Gender))
			mine.Gender = playerData.Gender;
		if (Changes(PLAYER_DATA.PpCoin, mine.CoinCount != playerData.CoinCount))
			mine.CoinCount = playerData.CoinCount;
		if (Changes(PLAYER_DATA.PpDiamond, mine.Diamond != playerData.Diamond))
			mine.Diamond = playerData.Diamond;
		if (Changes(PLAYER_DATA.PpEnergyDaoju, mine.EnergyDaoju != playerData.EnergyDaoju))
			mine.EnergyDaoju = playerData.EnergyDaoju;
		if (Changes(PLAYER_DATA.PpPingLevel, mine.PingLevel != playerData.PingLevel || mine.IsOnline != playerData.IsOnline))
		{
			mine.PingLevel = playerData.PingLevel;
			mine.IsOnline = playerData.IsOnline;
		}
		if (Changes(PLAYER_DATA.PpEnergyRemainTime, mine.EnergyRemainTime != playerData.EnergyRemainTime))
			mine.EnergyRemainTime = playerData.EnergyRemainTime;
		if (Changes(PLAYER_DATA.PpLastCartasLevelid, mine.LastCartasLevelId != playerData.LastCartasLevelId))
			mine.LastCartasLevelId = playerData.LastCartasLevelId;
		if (Changes(PLAYER_DATA.PpCurrentCartasLevelid, mine.CurrentCartaslevelId != playerData.CurrentCartaslevelId))
			mine.CurrentCartaslevelId = playerData.CurrentCartaslevelId;
		if (Changes(PLAYER_DATA.PpAttributes, mine.Attributes != (object)playerData.Attributes))
			mine.Attributes = playerData.Attributes;
		if (Changes(PLAYER_DATA.PpGooglegamesid, mine.GooglegamesId != playerData.GooglegamesId))
			mine.GooglegamesId = playerData.GooglegamesId;
		if (Changes(PLAYER_DATA.PpGamecenterid, mine.GamecenterId != playerData.GamecenterId))
			mine.GamecenterId = playerData.GamecenterId;
		if (Changes(PLAYER_DATA.PpChangleRemainTimes, mine.ChangleRemainTimes != playerData.ChangleRemainTimes))
			mine.ChangleRemainTimes = playerData.ChangleRemainTimes;
		if (Changes(PLAYER_DATA.PpInviteFightTimes, mine.InviteFightRemainTimes != playerData.InviteFightRemainTimes))
			mine.InviteFightRemainTimes = playerData.InviteFightRemainTimes;
		if (Changes(PLAYER_DATA.PpStaiumLv, mine.StadiumLv != playerData.StadiumLv))
			mine.StadiumLv = playerData.StadiumLv;
		if (Changes(PLAYER_DATA.PpProvince, mine.Province != playerData.Province))
			mine.Province = playerData.Province;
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
