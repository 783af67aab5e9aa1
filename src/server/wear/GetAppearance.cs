using Zt4Proto;

namespace Server;

/// <summary>Sends the clothes and equipment of another player or a robot.</summary>
sealed class GetAppearance : Handler<EquipedAppearanceData>
{
	protected override void Handle(Session session, EquipedAppearanceData request)
	{
		if (World.FindAnyone(request.UserId) is { } player)
			session.Send(World.Outfits.Appearance(player));
	}
}
