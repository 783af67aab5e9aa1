/*
 * Writes profile data from the server into the stored profiles. Loads, pushes and confirmed
 * changes each pick a target profile, update it and raise a notice last, so that listeners find
 * the new values. A player object's own profile takes precedence over MyPlayerMsg or OppPlayerMsg,
 * which a load or push then sets to the profile in use.
 */
using Base;
using Zt4Proto;

namespace ZT4.Client;

// The profiles of the local player and the opponent.
partial class DataCenter
{
	/// <summary>Stores the local player's profile when the server has sent it.</summary>
	void UpdateMyProfile(LoadProfileMsg answer)
	{
		const uint NoProfileYet = 1;
		// An answer with state 1, no data or id 0 leaves the stored profile untouched and raises
		// no notice.
		if (answer.State == NoProfileYet || answer.BasicData is not { Id: not 0 } data)
			return;

		var changed = MyProfile.SetPlayerData(data, answer.DataMask);
		MyPlayerMsg = MyProfile;
		RaiseChanged(OPCODE_GAME.MsgMyPlayerDateChanged, changed);
	}

	void ApplyPush(PushPlayerDataMsg push)
	{
		if (push.Data.Id == MyId)
			ApplyMyPush(push);
		else
			ApplyOpponentPush(push);
	}

	void ApplyMyPush(PushPlayerDataMsg push)
	{
		var profile = MyProfile;
		// With MyId 7 and a stored id of 5, the stored id becomes 7, and nickname, coins and
		// diamonds are requested again before the push is applied.
		if (profile.BasicData is { } myData && myData.Id != MyId)
		{
			Log.Error($"my id and myplayermsgid dont same,myid and myplayermasgid: {MyId}|{myData.Id} ,fix it");
			myData.Id = MyId;
			ProfilerManager.Instance.RequestPlayerData([MyId], PLAYER_DATA.PpNickname, PLAYER_DATA.PpCoin, PLAYER_DATA.PpDiamond);
		}

		var changed = profile.SetPlayerData(push.Data, push.PushMask);
		MyPlayerMsg = profile;
		RaiseChanged(OPCODE_GAME.MsgMyPlayerDateChanged, changed);
	}

	void ApplyOpponentPush(PushPlayerDataMsg push)
	{
		var opponent = Player.GetOppPlayer();
		// OppPlayerMsg is used only while there is no opponent object. An opponent object without
		// a profile gets an empty one.
		var profile = opponent?.Profile ?? (opponent == null ? OppPlayerMsg : null) ?? new();
		if (opponent != null)
			opponent.SetProfile(profile);

		var changed = profile.SetPlayerData(push.Data, push.PushMask);
		OppPlayerMsg = profile;
		RaiseChanged(OPCODE_GAME.MsgOppPlayerDataChanged, changed);
	}

	/// <summary>Updates the local player's profile when the server has confirmed a new nickname, gender or portrait.</summary>
	void ApplyChange(ChangePlayerDataMSg change)
	{
		var profile = MyProfile;
		var data = profile.BasicData ??= new();
		// An empty string in the message means that the field keeps its value.
		if (change.Gender != "")
			data.Gender = change.Gender;
		// Compare the new gender with the player's 3D model, because the profile was already updated.
		if (change.Gender != "" && EntityGenerator.Instance.IsMale != male && Player.GetMyPlayer() is { } player)
		{
			player.ChangeModel(EntityGenerator.Instance.MyPlayer(male, true, false), false);
			player.SetAnimationClip(AnimationId.IdelMale1, true, -1, null, true);
		}
		if (change.Nickname != "")
			data.Nickname = change.Nickname;
		if (change.HeadIcon != "")
			data.HeadIcon = change.HeadIcon;
		RaiseChanged(OPCODE_GAME.MsgMyPlayerDateChanged, []);
	}

	/// <summary>
	/// Stores an empty profile in MyPlayerMsg when neither source has one, so reading this can
	/// change state but never returns null.
	/// </summary>
	LoadProfileMsg MyProfile => Player.GetMyPlayer()?.Profile ?? (MyPlayerMsg ??= new());

	static void RaiseChanged(OPCODE_GAME code, List<PLAYER_DATA> changed) =>
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(code).Put("propties", changed));

	/// <summary>Returns the opponent's clothes and appearance.</summary>
	public void GetOppAppearance(out List<EquipingData> equips, out List<JerseyRecord> jerseys, out UsingBaseAppearance? baseAppearance)
	{
		// Without opponent data, an empty record yields empty lists and a null baseAppearance.
		var data = OppPlayerMsg?.BasicData ?? new();
		equips = [.. data.EquipDatas.Select(static e => new EquipingData { id = e.Id, rank = e.Rank, dyeHue = e.DyeHue })];
		jerseys = [.. data.EquipedJersey.Select(static j => new JerseyRecord { JerseyId = j.JerseyId, NumberId = j.NumberId })];
		baseAppearance = data.BaseAppearance == null ? null : new();
		baseAppearance?.copyFromProto(data.BaseAppearance);
	}
}
