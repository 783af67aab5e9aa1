function OnInit()
	play(self, "Effect_space_suit", "Bip01 Spine1")
end
