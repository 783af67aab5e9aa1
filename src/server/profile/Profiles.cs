using Zt4Proto;

namespace Server;

/// <summary>Sends players' profile data to clients.</summary>
sealed class Profiles(World world)
{
	/// <summary>The bit mask that selects all fields of a profile.</summary>
	public const uint All = 0xDF9EFCF7;

	public static uint Mask(params ReadOnlySpan<PLAYER_DATA> fields)
	{
		uint mask = 0;
		foreach (var field in fields)
			mask |= 1u << (int)field;
		return mask;
	}

	/// <summary>Sends the current values of some profile fields to the player's client.</summary>
	public void Push(Session session, params ReadOnlySpan<PLAYER_DATA> fields) => Push(session, Mask(fields));

	public void Push(Session session, uint mask)
	{
		// Always send the energy together with the time until the next point, because the client reads both.
		var energy = Mask(PLAYER_DATA.PpEnergy, PLAYER_DATA.PpEnergyRemainTime);
		if ((mask & energy) != 0)
			mask |= energy;
		session.Send(new PushPlayerDataMsg { Data = Message(session.Player, mask), PushMask = mask });
		// The client shows a countdown to the next energy point. Send the new energy when the countdown ends.
		if ((mask & energy) != 0)
			world.Energy.ScheduleNextPoint(session.Player);
	}

	public PlayerData Message(Player player, uint mask)
	{
		bool Has(PLAYER_DATA field) => (mask & Mask(field)) != 0;

		var data = new PlayerData { Id = player.Id };
		if (Has(PLAYER_DATA.PpNickname))
			data.Nickname = player.Nickname;
		if (Has(PLAYER_DATA.PpHeadicon))
			data.HeadIcon = player.HeadIcon;
		if (Has(PLAYER_DATA.PpEnergy))
		{
			world.Energy.Refresh(player);
			data.Energy = (uint)player.Energy;
			data.EnergyRemainTime = (uint)world.Energy.TimeToNextPoint(player);
		}
		if (Has(PLAYER_DATA.PpEquipments))
		{
			data.EquipDatas.Add(world.Outfits.WornEquipment(player));
			data.BaseAppearance = player.Wardrobe.Face;
			data.EquipedCostume = new() { PartIds = { player.Wardrobe.WornParts } };
			data.EquipedJersey.Add(world.Outfits.WornKits(player));
		}
		if (Has(PLAYER_DATA.PpFans))
			data.Fans = (uint)player.Fans;
		if (Has(PLAYER_DATA.PpGender))
			data.Gender = player.Male ? "male" : "female";
		if (Has(PLAYER_DATA.PpCoin))
			data.CoinCount = (uint)player.Coins;
		if (Has(PLAYER_DATA.PpDiamond))
			data.Diamond = (uint)player.Diamonds;
		if (Has(PLAYER_DATA.PpProvince))
			data.Province = player.Province;
		if (Has(PLAYER_DATA.PpPingLevel))
		{
			data.PingLevel = E_PING_LEVEL.Epl5;
			data.IsOnline = world.Online.ContainsKey(player.Id);
		}
		// Keep the attributes unchanged during a match, because both clients must calculate with the same values.
		if (Has(PLAYER_DATA.PpAttributes))
			data.Attributes = world.Matches.Of(player.Id)?.Side(player.Id).Profile.Attributes ?? world.Outfits.Attributes(player);
		if (Has(PLAYER_DATA.PpDailyAward))
			data.DailyAwards = world.LoginAwards.Message(player);
		if (Has(PLAYER_DATA.PpLastCartasLevelid))
			data.LastCartasLevelId = (uint)player.Awards.LastOpenedLetter;
		if (Has(PLAYER_DATA.PpCurrentCartasLevelid))
			data.CurrentCartaslevelId = (uint)player.Awards.DueLetter;
		if (Has(PLAYER_DATA.PpInviteFightTimes))
			data.InviteFightRemainTimes = (uint)world.Invites.InvitesLeft(player);
		if (Has(PLAYER_DATA.PpNation))
			data.Nation = player.Nation;
		if (Has(PLAYER_DATA.PpStaiumLv))
			data.StadiumLv = player.Stadium;
		return data;
	}
}
