using Zt4Proto;

namespace Server;

/// <summary>Brings what another player, or a robot, wears.</summary>
sealed class GetAppearance : Handler<EquipedAppearanceData>
{
	protected override void Handle(Session session, EquipedAppearanceData request)
	{
		if (World.FindAnyone(request.UserId) is { } player)
			session.Send(World.Outfits.Appearance(player));
	}
}
