namespace ZT4.Client;

/// <summary>The names of the layers. Cameras and ray casts use them to select objects.</summary>
public static class Layers
{
	public const string Default = "Default", UI = "UI", HighPolyCamera = "HighPolyCamera", Particles = "Particles", UIParticles = "UIParticles",
		Ground = "Ground", Ball = "Ball", Chest = "Chest", ShooterCamera = "ShooterCamera", KeeperCamera = "KeeperCamera", Wind = "Wind",
		GameResult = "GameResult", Stadium = "Stadium", ReplayInditor = "ReplayInditor", Model = "Model", CastShadow = "CastShadow",
		ForeGround = "ForeGround", PlayerCollision = "PlayerCollision", BallCollision = "BallCollision", Lottery = "Lottery",
		FlipButton = "FlipButton", PlayerWall = "PlayerWall", PVE = "PVE", TransparentFX = "TransparentFX";
}
