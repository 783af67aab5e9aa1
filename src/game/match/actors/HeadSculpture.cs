using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Draws the players' portraits, two a frame, and keeps them by the players' ids. Mine and the opponent's have pictures of their own.</summary>
public sealed class HeadSculpture : Component
{
	const int SelfSize = 256, OnceCount = 2;

	/// <summary>Portraits that stay when a screen full of them has closed. Each takes half a megabyte.</summary>
	const int MaxPortraits = 12;

	readonly OrderedDictionary<uint, RenderTexture> portraits = [];
	readonly List<HeadSculptureRequest> urgent = [];
	readonly Queue<HeadSculptureRequest> queue = [];
	readonly List<uint> cacheHeadPlayers = [];
	readonly List<PortraitStudio> studios = [];
	int size = 128;

	/// <summary>Null before the scene stands.</summary>
	public static HeadSculpture? Instance { get; private set; }

	public RenderTexture myHeadRt { get; } = new(SelfSize, SelfSize) { Name = nameof(myHeadRt) };

	public RenderTexture oppHeadRt { get; } = new(SelfSize, SelfSize) { Name = nameof(oppHeadRt) };

	/// <summary>Forgets pictures that nobody shows once all waiting portraits are drawn.</summary>
	[NoCopy]
	public bool clearTexAfterRender { get; set; }

	public bool IsOver => queue.Count == 0;

	protected override void OnCreated()
	{
		Instance = this;
		size = Application.HardwareQuality() switch { HardwareQuality.Low => 64, HardwareQuality.Middle => 128, _ => 256 };
	}

	protected override void OnDestroyed()
	{
		if (Instance == this)
			Instance = null;
	}

	/// <summary>Calls back at once when the portrait is known.</summary>
	public void RequestHeadSculpture(EquipedAppearanceData? data, Action<RenderTexture>? callBack)
	{
		if (data == null)
			return;
		if (portraits.TryGetValue(data.UserId, out var known))
			callBack?.Invoke(known);
		else
			queue.Enqueue(new(data, null, callBack));
	}

	public RenderTexture? GetHeadSculpture(uint userId) => portraits.GetValueOrDefault(userId);

	/// <summary>Anybody's face, for a player whom nobody knows yet.</summary>
	public RenderTexture? GetRtRandow() => CoordinateSysExt.RandomGet<RenderTexture>([.. portraits.Values]);

	/// <summary>This player's portrait goes with the next <see cref="ClearCache"/>, and with each one after it.</summary>
	public void AddCachePlayer(uint id)
	{
		if (!cacheHeadPlayers.Contains(id))
			cacheHeadPlayers.Add(id);
	}

	/// <summary>Portraits that were let go and may still take memory. Whoever collects garbage begins anew.</summary>
	[NoCopy]
	public int ReleasedPortraits { get; set; }

	/// <summary>Another screen may still show one of them, so nobody else's face is drawn over it.</summary>
	public void ClearCache()
	{
		foreach (var id in cacheHeadPlayers)
			if (portraits.Remove(id))
				ReleasedPortraits++;
	}

	/// <summary>Only the latest portraits stay. Those that are let go, and pictures of clothes, free their memory once nobody shows them.</summary>
	public void CheckUnloadTexture()
	{
		clearTexAfterRender = false;
		for (; portraits.Count > MaxPortraits; ReleasedPortraits++)
			portraits.RemoveAt(0);
	}

	public void CapturePlayerHead(EquipedAppearanceData data, RenderTexture texture)
	{
		urgent.RemoveAll(r => r.Texture == texture);
		urgent.Add(new(data, texture, null));
	}

	public void CaptureMyPlayerHead() => CapturePlayerHead(GetMyAppearanceData(), myHeadRt);

	public void CaptureOppPlayerHead(EquipedAppearanceData data) => CapturePlayerHead(data, oppHeadRt);

	/// <summary>What I look like, as others are told.</summary>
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

	// The window draws at the end of a frame: what was dressed in the last one is done by now.
	protected override void OnLateUpdate()
	{
		foreach (var studio in studios)
			studio.Close();
		if (!EquipManager.Instance.Inited)
			return;
		for (var i = 0; i < OnceCount && Next() is { } request; i++)
		{
			if (i == studios.Count)
				studios.Add(new(i, Node));
			var texture = request.Texture ?? new(size, size) { Name = "headRt" };
			studios[i].Draw(request.AppearanceData, texture, opponent: texture == oppHeadRt);
			if (request.Texture == null)
				portraits[request.AppearanceData.UserId] = texture;
			request.CallBack?.Invoke(texture);
		}
		if (clearTexAfterRender && IsOver)
			CheckUnloadTexture();
	}

	HeadSculptureRequest? Next()
	{
		if (urgent is [var first, ..])
		{
			urgent.RemoveAt(0);
			return first;
		}
		while (queue.TryDequeue(out var request))
		{
			// Asked for twice: the first drawing serves both.
			if (!portraits.TryGetValue(request.AppearanceData.UserId, out var known))
				return request;
			request.CallBack?.Invoke(known);
		}
		return null;
	}
}
