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

		if (RecordIfChanged(PLAYER_DATA.PpNickname, profile.Nickname != playerData.Nickname))
			profile.Nickname = playerData.Nickname;
		if (RecordIfChanged(PLAYER_DATA.PpPveEnergy, profile.PveEnergy != playerData.PveEnergy))
			profile.PveEnergy = playerData.PveEnergy;
		if (RecordIfChanged(PLAYER_DATA.PpNation, profile.Nation != playerData.Nation))
			profile.Nation = playerData.Nation;
		if (RecordIfChanged(PLAYER_DATA.PpHeadicon, profile.HeadIcon != playerData.HeadIcon))
			profile.HeadIcon = playerData.HeadIcon;
		if (RecordIfChanged(PLAYER_DATA.PpEnergy, profile.Energy != playerData.Energy))
			profile.Energy = playerData.Energy;
		if (RecordIfChanged(PLAYER_DATA.PpDailyAward, profile.DailyAwards != (object)playerData.DailyAwards))
			profile.DailyAwards = playerData.DailyAwards;
		if (RecordIfChanged(PLAYER_DATA.PpEquipments, true))
		{
			profile.BaseAppearance = playerData.BaseAppearance;
			ReplaceItems(profile.EquipDatas, playerData.EquipDatas);
			profile.EquipedCostume = playerData.EquipedCostume;
			ReplaceItems(profile.EquipedJersey, playerData.EquipedJersey);
		}
		// The client doesn't need the Facebook id itself, so it always stores 0. Each id that the server sends therefore counts as a change.
		if (RecordIfChanged(PLAYER_DATA.PpFacebookid, profile.FacebookId != playerData.FacebookId))
			profile.FacebookId = 0;
		if (RecordIfChanged(PLAYER_DATA.PpFans, profile.Fans != playerData.Fans))
			profile.Fans = playerData.Fans;
		if (RecordIfChanged(PLAYER_DATA.PpIsRobot, profile.IsRobot != playerData.IsRobot))
			profile.IsRobot = playerData.IsRobot;
		if (HaveSetData(mask, PLAYER_DATA.PpIsRobot))
			profile.RobotGrade = playerData.RobotGrade;
		if (RecordIfChanged(PLAYER_DATA.PpGender, profile.Gender != playerData.Gender))
			profile.Gender = playerData.Gender;
		if (RecordIfChanged(PLAYER_DATA.PpCoin, profile.CoinCount != playerData.CoinCount))
			profile.CoinCount = playerData.CoinCount;
		if (RecordIfChanged(PLAYER_DATA.PpDiamond, profile.Diamond != playerData.Diamond))
			profile.Diamond = playerData.Diamond;
		if (RecordIfChanged(PLAYER_DATA.PpEnergyDaoju, profile.EnergyDaoju != playerData.EnergyDaoju))
			profile.EnergyDaoju = playerData.EnergyDaoju;
		if (RecordIfChanged(PLAYER_DATA.PpPingLevel, profile.PingLevel != playerData.PingLevel || profile.IsOnline != playerData.IsOnline))
		{
			profile.PingLevel = playerData.PingLevel;
			profile.IsOnline = playerData.IsOnline;
		}
		if (RecordIfChanged(PLAYER_DATA.PpEnergyRemainTime, profile.EnergyRemainTime != playerData.EnergyRemainTime))
			profile.EnergyRemainTime = playerData.EnergyRemainTime;
		if (RecordIfChanged(PLAYER_DATA.PpLastCartasLevelid, profile.LastCartasLevelId != playerData.LastCartasLevelId))
			profile.LastCartasLevelId = playerData.LastCartasLevelId;
		if (RecordIfChanged(PLAYER_DATA.PpCurrentCartasLevelid, profile.CurrentCartaslevelId != playerData.CurrentCartaslevelId))
			profile.CurrentCartaslevelId = playerData.CurrentCartaslevelId;
		if (RecordIfChanged(PLAYER_DATA.PpAttributes, profile.Attributes != (object)playerData.Attributes))
			profile.Attributes = playerData.Attributes;
		if (RecordIfChanged(PLAYER_DATA.PpGooglegamesid, profile.GooglegamesId != playerData.GooglegamesId))
			profile.GooglegamesId = playerData.GooglegamesId;
		if (RecordIfChanged(PLAYER_DATA.PpGamecenterid, profile.GamecenterId != playerData.GamecenterId))
			profile.GamecenterId = playerData.GamecenterId;
		if (RecordIfChanged(PLAYER_DATA.PpChangleRemainTimes, profile.ChangleRemainTimes != playerData.ChangleRemainTimes))
			profile.ChangleRemainTimes = playerData.ChangleRemainTimes;
		if (RecordIfChanged(PLAYER_DATA.PpInviteFightTimes, profile.InviteFightRemainTimes != playerData.InviteFightRemainTimes))
			profile.InviteFightRemainTimes = playerData.InviteFightRemainTimes;
		if (RecordIfChanged(PLAYER_DATA.PpStaiumLv, profile.StadiumLv != playerData.StadiumLv))
			profile.StadiumLv = playerData.StadiumLv;
		if (RecordIfChanged(PLAYER_DATA.PpProvince, profile.Province != playerData.Province))
			profile.Province = playerData.Province;
		return changed;

		bool RecordIfChanged(PLAYER_DATA field, bool differs)
		{
			if (!differs || !HaveSetData(mask, field))
				return false;

			changed.Add(field);
			return true;
		}
	}

	static void ReplaceItems<T>(RepeatedField<T> list, RepeatedField<T> incoming)
	{
		if (ReferenceEquals(list, incoming))
			return;

		list.Clear();
		list.AddRange(incoming);
	}
}
