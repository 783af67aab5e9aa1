namespace Engine;

/// <summary>Everything but the words and the room that decides how a text looks. Sizes are canvas units.</summary>
public readonly record struct TextStyle(
	string Font, float Size, TextAlign Align, Colour Outline, float OutlineWidth, float Shadow, TextFinish Finish, bool BestFit, float MinSize, bool Wrap, float LineSpacing, bool Ellipsis,
	bool RichText);
