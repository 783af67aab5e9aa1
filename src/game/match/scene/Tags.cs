namespace ZT4.Client;

public static class Tags
{
	/// <summary>
	/// Marks the scene nodes that contain anchors: named positions, for example of the ball or a camera. Only these nodes are searched for
	/// anchors.
	/// </summary>
	public const string NeedSearch = "NeedSearch";

	public const string PlayerModel = "PlayerModel", BallModel = "BallModel", MeshHead = "head";

	public const string MyPlayerCamera = "MyPlyaerCamera", OppPlayerCamera = "OppPlayerCamera";

	/// <summary>Marks cameras that draw the scene.</summary>
	public const string ThreeDSsceneCamera = "3DSceneCamera";

	/// <summary>Marks objects that belong to a stadium and are removed with it.</summary>
	public const string ArtObj = "ArtObj";
}
