using Zt4Proto;

namespace ZT4.Client;

/// <summary>Requests player data from the server, and remembers whether the local player's profile has arrived.</summary>
public sealed class ProfilerManager : Singleton<ProfilerManager>
{
	bool haveGetProfile;

	/// <summary>
	/// Whether the server has sent the local player's profile. Until then, the client only sends login messages and queues all others.
	/// </summary>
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

	/// <summary>Requests data about the local player from the server.</summary>
	public void RequestMyPlayerData(params ReadOnlySpan<PLAYER_DATA> fields)
	{
		if (DataCenter.Instance.MyLoginMsg is { } login)
			RequestPlayerData([login.Id], fields);
	}
}
