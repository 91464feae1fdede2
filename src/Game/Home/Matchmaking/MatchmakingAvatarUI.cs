namespace Magpie.Home;

/// One of the birds that gather before a run.
public sealed class MatchmakingAvatarUI : Component
{
    const float DefaultAvatarScale = 1.1f, LocalPlayerAvatarScale = 1.2f;

    // Set by the template.
    public required CanvasGroup _canvasGroup { get; init; }
    public required Image _avatarImage { get; init; }
    /// Seen only round the player's own bird.
    public required Node _localPlayerHighlight { get; init; }
    public Color _defaultBorderColor { get; init; } = new(.5f, .5f, .5f);
    public Color _localPlayerBorderColor { get; init; } = new(.1f, .8f, .2f);

    bool _isLocalPlayer;

    public void Setup(Sprite? picture, bool isLocalPlayer)
    {
        StopMoving();
        _isLocalPlayer = isLocalPlayer;
        (_avatarImage.Sprite, _avatarImage.Enabled) = (picture, picture != null);
        _avatarImage.Color = isLocalPlayer ? _localPlayerBorderColor : _defaultBorderColor;
        _localPlayerHighlight.Active = isLocalPlayer;
        (Node.LocalScale, Node.LocalRotation, _canvasGroup.Alpha) = (default, Quaternion.Identity, 0);
    }

    public void PlayAppearAnimation()
    {
        _canvasGroup.FadeTo(1, .15f).BindTo(this);
        Node.ScaleTo(_isLocalPlayer ? LocalPlayerAvatarScale : DefaultAvatarScale, .35f).Ease(Ease.Type.BackOut, 2.5f).BindTo(this);
        Node.PunchTurn(new(0, 0, Rng.Look.Float(-15, 15)), .35f, 5, .5f).BindTo(this);
    }

    protected override void OnDisable() => StopMoving();

    void StopMoving()
    {
        Motion.Kill(Node);
        Motion.Kill(_canvasGroup);
    }
}
