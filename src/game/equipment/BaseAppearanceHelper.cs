/*
 * Builds an appearance item's icon path from its configured icon name.
 */
using Zt4Proto;

namespace ZT4.Client;

public static class BaseAppearanceHelper
{
	public static string GetIconPath(BaseAppearance appearance) => "UI/AppearanceIcon/" + appearance.Icon;
}
