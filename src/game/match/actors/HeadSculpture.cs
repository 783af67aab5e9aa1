using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Renders portraits of players and caches them by player id.</summary>
public sealed class HeadSculpture : Component
{
	const int MatchPortraitSize = 256, MaxPortraitsPerFrame = 2;

	/// <summary>How many player portraits stay in the cache after a list of players is closed.</summary>
	const int MaxPortraits = 12;

	readonly OrderedDictionary<uint, RenderTexture> portraits = [];
	readonly List<HeadSculptureRequest> urgentRequests = [];
	readonly Queue<HeadSculptureRequest> queue = [];
	readonly List<uint> cacheHeadPlayers = [];
	readonly List<PortraitStudio> studios = [];
	int portraitSize = 128;

	/// <summary>The portrait renderer, or null before the scene is loaded.</summary>
	public static HeadSculpture? Instance { get; private set; }

	public RenderTexture myHeadRt { get; } = new(MatchPortraitSize, MatchPortraitSize) { Name = nameof(myHeadRt) };

	public RenderTexture oppHeadRt { get; } = new(MatchPortraitSize, MatchPortraitSize) { Name = nameof(oppHeadRt) };

	/// <summary>Whether to remove all but the latest portraits from the cache as soon as every requested portrait has been rendered.</summary>
	[NoCopy]
	public bool clearTexAfterRender { get; set; }

	public bool IsOver => queue.Count == 0;

	protected override void OnCreated()
	{
		Instance = this;
		portraitSize = Application.HardwareQuality() switch { HardwareQuality.Low => 64, HardwareQuality.Middle => 128, _ => 256 };
	}

	protected override void OnDestroyed()
	{
		if (Instance == this)
			Instance = null;
	}

	/// <summary>
	/// Requests a player's portrait. If it's in the cache, the callback runs immediately. If the player's appearance is null, the callback
	/// never runs.
	/// </summary>
	public void RequestHeadSculpture(EquipedAppearanceData? data, Action<RenderTexture>? callBack)
	{
		if (data == null)
			return;
		if (portraits.TryGetValue(data.UserId, out var cached))
			callBack?.Invoke(cached);
		else
			queue.Enqueue(new(data, null, callBack));
	}

	public RenderTexture? GetHeadSculpture(uint userId) => portraits.GetValueOrDefault(userId);

	/// <summary>Returns a random portrait from the cache, as a placeholder for an unknown player.</summary>
	public RenderTexture? GetRtRandow() => CoordinateSysExt.RandomGet<RenderTexture>([.. portraits.Values]);

	/// <summary>Marks a player's portrait, so that <see cref="ClearCache"/> removes it from the cache.</summary>
	public void AddCachePlayer(uint id)
	{
		if (!cacheHeadPlayers.Contains(id))
			cacheHeadPlayers.Add(id);
	}

	[NoCopy]
	public int ReleasedPortraits { get; set; }

	/// <summary>
	/// Removes the portraits that were marked with <see cref="AddCachePlayer"/> from the cache. Their textures stay valid, because an open
	/// view may still show them.
	/// </summary>
	public void ClearCache()
	{
		foreach (var id in cacheHeadPlayers)
			if (portraits.Remove(id))
				ReleasedPortraits++;
	}

	/// <summary>Removes all portraits from the cache except for the latest ones. Views can still show a removed portrait.</summary>
	public void CheckUnloadTexture()
	{
		clearTexAfterRender = false;
		for (; portraits.Count > MaxPortraits; ReleasedPortraits++)
			portraits.RemoveAt(0);
	}

	public void CapturePlayerHead(EquipedAppearanceData data, RenderTexture texture)
	{
		urgentRequests.RemoveAll(r => r.Texture == texture);
		urgentRequests.Add(new(data, texture, null));
	}

	public void CaptureMyPlayerHead() => CapturePlayerHead(GetMyAppearanceData(), myHeadRt);

	public void CaptureOppPlayerHead(EquipedAppearanceData data) => CapturePlayerHead(data, oppHeadRt);

	/// <summary>Returns the local player's appearance in the format that other players receive.</summary>
	public EquipedAppearanceData GetMyAppearanceData()
	{
		var equip = EquipManager.Instance;
		return new()
		{
			BaseAppearanceDatas = equip.UsingBaseAppearance.ToProto(),
			EquipedCostume = equip.equipedCostumePartIds?.Clone() ?? new(),
			Male = DataCenter.Instance.male,
			UserId = (uint)DataCenter.Instance.MyId,
			JerseyRecords = { equip.JerseyRecords?.Where(r => r.Equiped) ?? [] },
			EquipDatas = { equip.GetIsEquipingEquips().Select(e => new IsEquipingData { Id = e.id, Rank = (uint)e.rank, DyeHue = e.DyeHue }) },
		};
	}

	// Portraits are rendered at the end of a frame, so those from the previous frame are finished now.
	protected override void OnLateUpdate()
	{
		foreach (var studio in studios)
			studio.Close();
		if (!EquipManager.Instance.Inited)
			return;
		for (var i = 0; i < MaxPortraitsPerFrame && TakeNextRequest() is { } request; i++)
		{
			if (i == studios.Count)
				studios.Add(new(i, Node));
			var texture = request.Texture ?? new(portraitSize, portraitSize) { Name = "headRt" };
			studios[i].Draw(request.AppearanceData, texture, isOpponent: texture == oppHeadRt);
			if (request.Texture == null)
				portraits[request.AppearanceData.UserId] = texture;
			request.CallBack?.Invoke(texture);
		}
		if (clearTexAfterRender && IsOver)
			CheckUnloadTexture();
	}

	HeadSculptureRequest? TakeNextRequest()
	{
		if (urgentRequests is [var first, ..])
		{
			urgentRequests.RemoveAt(0);
			return first;
		}
		while (queue.TryDequeue(out var request))
		{
			// The same portrait can be requested twice, so render it only once.
			if (!portraits.TryGetValue(request.AppearanceData.UserId, out var cached))
				return request;
			request.CallBack?.Invoke(cached);
		}
		return null;
	}
}
