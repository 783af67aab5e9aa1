/*
 * Tracks when the player's costume parts expire and handles their renewal. A repeating timer looks
 * through costumePartDatas and asks the server for a refresh when a part that can't be renewed has
 * expired. Renewable parts don't trigger this; GetCostumeState reports them instead. Renewals are
 * sent as requests, and the stored end times only change when the answer arrives, followed by a
 * notification.
 */
using Zt4Proto;

namespace ZT4.Client;

// Manages costume parts that the player can only wear for a limited time.
partial class EquipManager
{
	/// <summary>Which renewable costume parts have expired.</summary>
	public enum CostumeState
	{
		None,
		OnePassDue,
		MultiPassDue,
		MultiPassDueAndTheSame,
	}

	Timer? refreshTimer;
	bool refreshing;

	/// <summary>
	/// Costume data can arrive more than once, so ??= keeps a second timer from starting.
	/// </summary>
	void StartExpiryTimer() => refreshTimer ??= Timer.Register(1, RefreshExpiredCostume, isLooped: true);

	/// <summary>
	/// A part that isn't combined yet doesn't count as expired, whatever its end time.
	/// </summary>
	static bool IsExpired(CostumePartData part) => part.Combined && part.EndTime < TimeHelper.utcNow;

	public void RefreshExpiredCostume()
	{
		// The request sets refreshing, so this loop sends at most one even if several parts have
		// expired.
		foreach (var part in costumePartDatas)
			if (!refreshing && IsExpired(part) && GetCostumePart(part.PartId) is { Renewable: false })
				RequestRefreshExpiredCostume();
	}

	public void RequestRefreshExpiredCostume()
	{
		Connection.Instance.Send(new RefreshExpiredCostumeMsg());
		refreshing = true;
	}

	void HandleRefreshExpiredCostume(RefreshExpiredCostumeMsg answer)
	{
		// Cleared even if the server reports an error, so that the timer can ask again.
		refreshing = false;
		if (answer.ErrCode == 0)
			RebuildMyPlayer();
	}

	/// <param name="costumeId">The id of a costume with expired parts that the player can renew, or 0 if there is none</param>
	public CostumeState GetCostumeState(out uint costumeId)
	{
		costumeId = 0;
		var state = CostumeState.None;
		var firstCostumeId = 0u;
		foreach (var part in costumePartDatas)
		{
			if (!IsExpired(part) || GetCostumePart(part.PartId) is not { Renewable: true })
				continue;
			// With MultiPassDue, the caller gets the id of the second costume found. For example,
			// expired parts 101, 102 and 205 lead to OnePassDue (60001), then
			// MultiPassDueAndTheSame (60001), then MultiPassDue (60002).
			costumeId = PartToCostumeId(part.PartId);
			if (state == CostumeState.None)
				(state, firstCostumeId) = (CostumeState.OnePassDue, costumeId);
			else if (costumeId != firstCostumeId)
				return CostumeState.MultiPassDue;
			else
				state = CostumeState.MultiPassDueAndTheSame;
		}
		return state;
	}

	public int CalcAllPassDueRenewalFeeCost(out int costumeCount, uint costumeId)
	{
		var expiredParts = costumePartDatas.FindAll(c => PartToCostumeId(c.PartId) == costumeId && IsExpired(c));
		costumeCount = expiredParts.Count;
		// A part that's missing from the catalogue costs 0 here but is still included in
		// costumeCount.
		return expiredParts.Sum(c => GetCostumePart(c.PartId)?.RenewalFee ?? 0);
	}

	public void CostumeRenewalFeeAll(uint costumeId) => Game.Instance.SendExternalMsg(new CostumeRenewalFeeAllMsg { CostumeId = costumeId });

	void HandleCostumeRenewalFeeAll(CostumeRenewalFeeAllMsg answer)
	{
		if (answer.Parts.Count == 0)
			return;
		foreach (var renewed in answer.Parts)
			if (costumePartDatas.FindIndex(c => c.PartId == renewed.PartId) is var index and >= 0)
				costumePartDatas[index] = renewed;
		Notify(OPCODE_GAME.MsgCostumeEndTimeChanged);
	}

	public void ShopCostumeValidTime(uint partId) => Game.Instance.SendExternalMsg(new ShopCostumeValidTime { PartId = partId });

	void HandleShopCostumeValidTime(ShopCostumeValidTime answer)
	{
		if (GetCostumePartData(answer.PartId) is not { } part)
			return;
		part.EndTime = answer.EndTime;
		Notify(OPCODE_GAME.MsgCostumeEndTimeChanged);
	}

	/// <summary>Returns whether the wardrobe lists a costume. Some costumes disappear from the list when they expire.</summary>
	public bool IsCostumeShow(Costume c) => c.CostumeActive
		&& (c.Parts.Any(p => !p.HideAfterExpire)
			|| c.Parts.Any(p => GetCostumePartData(p.PartId) is { EndTime: > 0 } owned && owned.EndTime > TimeHelper.utcNow));

	/// <summary>
	/// Leaves the list as it was while the catalogue is empty; otherwise replaces its contents.
	/// </summary>
	public void GetUnExpiredCostumeIds(List<uint> ids)
	{
		if (costumeDic.Count == 0)
			return;
		ids.Clear();
		ids.AddRange(costumeDic.Values.Where(IsCostumeShow).Select(c => c.CostumeId));
	}

	/// <summary>
	/// Leaves both numbers unchanged if the costume is unknown, so the caller must set them
	/// beforehand.
	/// </summary>
	public void GetCostumeValidNumber(uint costumeId, ref int partNumber, ref int validNumber)
	{
		if (!costumeDic.TryGetValue(costumeId, out var costume))
			return;
		partNumber = costume.Parts.Count;
		validNumber = costume.Parts.Count(p => GetCostumePartData(p.PartId) is { } owned && owned.EndTime >= TimeHelper.utcNow);
	}

	public bool CostumeHaveInvalidPart(uint costumeId) =>
		costumeDic.TryGetValue(costumeId, out var costume)
			&& costume.Parts.Any(p => GetCostumePartData(p.PartId) is { } owned && IsExpired(owned));
}
