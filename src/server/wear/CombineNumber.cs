using Zt4Proto;

namespace Server;

/// <summary>Tries to make a better number of several copies, which are gone either way.</summary>
sealed class CombineNumber : Handler<CombineJerseyNumber>
{
	protected override void Handle(Session session, CombineJerseyNumber ask)
	{
		var player = session.Player;
		var source = player.Wardrobe.Numbers.GetValueOrDefault(ask.NumberId);
		var answer = new CombineJerseyNumber { NumberId = ask.NumberId, SourceRecord = source ?? new() { NumberId = ask.NumberId } };
		if (source != null && World.Catalogues.Wear.Numbers.TryGetValue(ask.NumberId, out var data)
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
