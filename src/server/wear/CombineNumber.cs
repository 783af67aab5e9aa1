using Zt4Proto;

namespace Server;

/// <summary>
/// Tries to combine several identical jersey numbers from the player's collection into one of higher quality. The old numbers are lost even
/// if this fails.
/// </summary>
sealed class CombineNumber : Handler<CombineJerseyNumber>
{
	protected override void Handle(Session session, CombineJerseyNumber request)
	{
		var player = session.Player;
		var source = player.Wardrobe.Numbers.GetValueOrDefault(request.NumberId);
		var answer = new CombineJerseyNumber { NumberId = request.NumberId, SourceRecord = source ?? new() { NumberId = request.NumberId } };
		if (source != null && World.Catalogues.Wear.Numbers.TryGetValue(request.NumberId, out var data)
			&& data is { Special: false, NextRankNumberId: > 0 } && source.Count >= data.CardsCost)
		{
			source.Count -= data.CardsCost;
			answer.NumberCount = source.Count;
			if (World.Random.NextSingle() < data.SucceedRate)
			{
				var target = Outfits.GetOrAddNumber(player, data.NextRankNumberId);
				target.Count++;
				answer.Succeeded = true;
				answer.TargetRecord = target;
			}
		}
		session.Send(answer);
	}
}
