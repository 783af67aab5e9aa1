using Zt4Proto;

namespace Server;

/// <summary>
/// Prints a number on a jersey or on shorts. This uses up one copy of a normal number. A special number isn't used up, but can only be on
/// one item at a time.
/// </summary>
sealed class PrintNumber : Handler<PrintJerseyNumber>
{
	protected override void Handle(Session session, PrintJerseyNumber request)
	{
		var wardrobe = session.Player.Wardrobe;
		if (wardrobe.Kits.GetValueOrDefault(request.JerseyId) is not { FragCount: -1, NumberId: 0 } kit
			|| !wardrobe.Numbers.TryGetValue(request.NumberId, out var number)
			|| !World.Catalogues.Wear.Numbers.TryGetValue(request.NumberId, out var data)
			|| !(data.Special ? IsAvailable(wardrobe, number) : number.Count > 0))
		{
			session.Send(new PrintJerseyNumber { JerseyId = request.JerseyId, NumberId = request.NumberId });
			return;
		}

		if (!data.Special)
			number.Count--;
		kit.NumberId = number.NumberId;
		World.Expiry.TakeOffExpired(session);
		World.Profiles.Push(session, PLAYER_DATA.PpAttributes);
		session.Send(new PrintJerseyNumber { JerseyId = kit.JerseyId, NumberId = number.NumberId, Succeeded = true, Record = number });
	}

	bool IsAvailable(Wardrobe wardrobe, JerseyNumberRecord number) =>
		World.Expiry.IsValid(number) && wardrobe.Kits.Values.All(k => k.NumberId != number.NumberId);
}
