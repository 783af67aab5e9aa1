using Zt4Proto;

namespace ZT4.Client;

/// <summary>Asks the server about players, and knows whether my profile has arrived.</summary>
public sealed class ProfilerManager : Singleton<ProfilerManager>
{
	bool haveGetProfile;

	/// <summary>While false, everything but the login and the profile request is held back.</summary>
	public bool HaveGetMyProfile
	{
		get => haveGetProfile;
		set
		{
			haveGetProfile = value;
			if (value)
				Game.Instance.PushCachedMsg();
		}
	}

	public void RequestMyProfile() => Game.Instance.SendExternalMsg(new LoadProfileMsg());

	public void RequestPlayerData(IEnumerable<uint> ids, params ReadOnlySpan<PLAYER_DATA> fields)
	{
		var mask = 0u;
		foreach (var field in fields)
			LoadProfileMsg.GenPPBitMask(ref mask, field);
		Game.Instance.SendExternalMsg(new RequestPlayerDataMsg { Ids = { ids }, RequestMask = mask });
	}

	/// <summary>Nothing before the login.</summary>
	public void RequestMyPlayerData(params ReadOnlySpan<PLAYER_DATA> fields)
	{
		if (DataCenter.Instance.MyLoginMsg is { } login)
			RequestPlayerData([login.Id], fields);
	}
}
