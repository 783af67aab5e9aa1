namespace Engine;

/// <summary>The settings for the appearance of a text, except its colour. Sizes are in canvas units.</summary>
public readonly record struct TextStyle(
	string Font, float Size, TextAlign Align, Colour Outline, float OutlineWidth, float Shadow, TextFinish Finish,
	bool BestFit, float MinSize, bool Wrap, float LineSpacing, bool Ellipsis, bool RichText);
