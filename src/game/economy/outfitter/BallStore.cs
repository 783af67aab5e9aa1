/*
 * Sells the item store's goods whose equipment part is Part.Ball.
 */
using Zt4Proto;

namespace ZT4.Client;

public sealed class BallStore() : EquipmentCategory(StorePart.BallStore, Part.Ball, "ball", Texts.Ball);
