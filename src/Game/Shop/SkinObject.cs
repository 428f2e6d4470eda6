using Kelthorn.Customization;

namespace Kelthorn.Shop;

/// <summary>One item to wear or to say.</summary>
/// <param name="SkinNum">Its number within the kind.</param>
public sealed record SkinObject(CustomizeItemType SkinType, int SkinNum);
