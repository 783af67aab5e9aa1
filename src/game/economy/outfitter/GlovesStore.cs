/*
 * Sells the item store's goods whose equipment part is Part.Gloves.
 */
using Zt4Proto;

namespace ZT4.Client;

public sealed class GlovesStore() : EquipmentCategory(StorePart.GlovesStore, Part.Gloves, "gloves", Texts.Gloves);
