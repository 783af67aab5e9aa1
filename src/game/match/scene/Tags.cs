namespace ZT4.Client;

public static class Tags
{
	/// <summary>Anchors are looked for below things so marked.</summary>
	public const string NeedSearch = "NeedSearch";

	public const string PlayerModel = "PlayerModel", BallModel = "BallModel", MeshHead = "head";

	public const string MyPlayerCamera = "MyPlyaerCamera", OppPlayerCamera = "OppPlayerCamera";

	/// <summary>Cameras that draw the scene.</summary>
	public const string ThreeDSsceneCamera = "3DSceneCamera";

	/// <summary>Goes when its stadium goes; all else in a stadium's scene stays.</summary>
	public const string ArtObj = "ArtObj";
}
