using System.Text.Json.Serialization;
using Kelthorn.Content;

namespace Kelthorn.Menus;

/// <summary>Support email address and web page URLs. The game hides the button for any that is empty.</summary>
public sealed record SupportSettings : SettingsRecord, IValidatable
{
    /// <summary>Email address for feedback and error reports, or an empty string if there is none.</summary>
    [JsonPropertyName("_mail")] public required string Mail { get; init; }

    /// <summary>URL of the page where players can rate the game. If this is empty, the game never asks for a rating.</summary>
    [JsonPropertyName("_ratingPage")] public required string RatingPage { get; init; }

    [JsonPropertyName("_termsPage")] public required string TermsPage { get; init; }

    [JsonPropertyName("_privacyPage")] public required string PrivacyPage { get; init; }

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        foreach (var (property, page) in new[] { (nameof(RatingPage), RatingPage), (nameof(TermsPage), TermsPage), (nameof(PrivacyPage), PrivacyPage) })
        {
            bool isValid = page == "" || (Uri.TryCreate(page, UriKind.Absolute, out var address) && address.Scheme == Uri.UriSchemeHttps);
            if (!isValid) yield return (property, "isn't an https address");
        }
    }
}
