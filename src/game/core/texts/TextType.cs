/*
 * Tells kinds of text apart. TipTextManager casts numbers from the tips table to these values, so
 * their order matters.
 */
namespace ZT4.Client;

public enum TextType
{
	None,
	Tutorial,
}
